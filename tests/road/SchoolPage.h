#pragma once

#include "road/Road.h"

// Signs in by the page of the school, which ends at an address with the student's token.
inline void enterBySchool(Road& road, const QString& name, const QString& password)
{
    road.press("Riverbank School");
    road.settle();
    road.picture("930-school");
    QString token;
    road.school.visit([&](service::School& school) {
        service::wire::MobileFastLoginRequest request;
        request.Username = name;
        request.Password = password;
        token = school.signIn(request)->AuthToken;
    });
    road.browser.views.last()->navigate(QUrl(road.school.address() + "signon/done?token=" + token));
}
