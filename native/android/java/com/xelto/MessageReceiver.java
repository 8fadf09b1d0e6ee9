package com.xelto;

import android.content.Context;
import android.content.Intent;
import expo.modules.notifications.notifications.model.Notification;
import expo.modules.notifications.notifications.model.RemoteNotificationContent;
import expo.modules.notifications.service.NotificationsService;
import expo.modules.notifications.service.delegates.ExpoHandlingDelegate;

/**
 * The script shows the messages that come while the app is away. The package would show some of them
 * as well, in a channel of its own and also to somebody who has signed out.
 */
public class MessageReceiver extends NotificationsService {
    @Override
    public void onReceiveNotification(Context context, Intent intent) {
        Notification notification = intent.getParcelableExtra(NOTIFICATION_KEY);
        boolean isMessage =
                notification.getNotificationRequest().getContent() instanceof RemoteNotificationContent;
        if (!isMessage || new ExpoHandlingDelegate(context).isAppInForeground()) {
            super.onReceiveNotification(context, intent);
        }
    }
}
