package app.xelto;

import android.content.Intent;
import android.os.Bundle;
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
}
