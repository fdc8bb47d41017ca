"""Writes the table of MathML entities from the published sets, each with its place there:
entity-table.py FOLDER OUTPUT"""
import os
import re
import sys

# A name in two sets takes the character of the earlier one.
SETS = """isoamsa isoamsb isoamsc isoamsn isoamso isoamsr isobox isocyr1 isocyr2 isodia isogrk3 isolat1
          isolat2 isomfrk isomopf isomscr isonum isopub isotech mmlalias mmlextra""".split()


def characters(value):
    value = value.replace("%plane1D;", "&#x1D").replace("&#38;#", "&#")
    text = re.sub(r"&#x([0-9A-Fa-f]+);", lambda m: chr(int(m[1], 16)), value)
    text = re.sub(r"&#([0-9]+);", lambda m: chr(int(m[1])), text)
    # The angle brackets have since moved to characters that fonts really hold.
    return text.replace("\u2329", "\u27e8").replace("\u232a", "\u27e9")


folder, output = sys.argv[1:]
files = dict(re.findall(r'<!ENTITY % ent-(\w+)\s+PUBLIC\s+"[^"]*"\s+"([^"]+)"', open(os.path.join(folder, "mathml2.dtd")).read()))
table = {}
for name in SETS:
    declarations = open(os.path.join(folder, files[name]), encoding="utf-8").read()
    for entity, value in re.findall(r'<!ENTITY\s+(\w+)\s+"([^"]*)"', declarations):
        table.setdefault(entity, characters(value))

places = {entity: place for place, entity in enumerate(table)}

os.makedirs(os.path.dirname(output), exist_ok=True)
with open(output, "w", encoding="ascii") as file:
    for entity in sorted(table):
        codes = "".join("\\U%08X" % ord(c) if ord(c) > 159 else "\\%03o" % ord(c) for c in table[entity])
        file.write('{"%s", u"%s", %d},\n' % (entity, codes, places[entity]))
