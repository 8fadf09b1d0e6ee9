package com.xelto;

import android.content.Intent;
import android.content.res.Configuration;
import android.os.Build;
import android.os.Bundle;
import android.view.Window;
import androidx.core.view.WindowInsetsControllerCompat;
import com.facebook.react.ReactActivity;

/**
 * The app's window, which names the link that opened it to the script. Android may end the app while its
 * user is in the browser, and opens the window anew with what opened it at first.
 */
public abstract class LinkActivity extends ReactActivity {
    private boolean shown;

    @Override
    protected void onPostCreate(Bundle savedInstanceState) {
        super.onPostCreate(savedInstanceState);
        boolean fromRecentApps =
                (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (savedInstanceState != null || fromRecentApps) getIntent().setData(null);
    }

    @Override
    protected void onResume() {
        super.onResume();
        shown = true;
    }

    /** Before the window shows there is no screen to hear of a link: that one has opened it. */
    @Override
    public void onNewIntent(Intent intent) {
        if (!shown) setIntent(intent);
        super.onNewIntent(intent);
    }

    /**
     * The strip behind the phone's own buttons gets its colour as the window opens, in the phone's theme;
     * the script chooses the app's theme only afterwards.
     */
    @Override
    public void onConfigurationChanged(Configuration newConfig) {
        super.onConfigurationChanged(newConfig);
        // Not that of newConfig, which has the phone's theme whenever the change comes from the phone.
        int uiMode = getResources().getConfiguration().uiMode;
        boolean isDark =
                (uiMode & Configuration.UI_MODE_NIGHT_MASK) == Configuration.UI_MODE_NIGHT_YES;
        // Older phones have white buttons alone.
        boolean isLight = !isDark && Build.VERSION.SDK_INT >= Build.VERSION_CODES.O;
        Window window = getWindow();
        new WindowInsetsControllerCompat(window, window.getDecorView())
                .setAppearanceLightNavigationBars(isLight);
        // Since Android 10 the strip is clear, and the system shades it to suit the buttons.
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) {
            window.setNavigationBarColor(isLight ? 0xE6FFFFFF : 0x801B1B1B);
        }
    }
}
