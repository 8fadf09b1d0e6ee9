/**
 * Screens are written against the modules for phones; browsers get those named `.web` in their
 * place. A row here doesn't compile when the browser's module lacks something, or takes or gives
 * something else.
 */
type StandsIn<Phone, Browser extends Phone> = [Phone, Browser];

/**
 * In each row the phone's module comes first: swapped, the check would let the browser's module
 * lack something. It may export more, and its functions may take fewer parameters or return
 * something narrower, as `runsPackageScript` does with `false` for `boolean`. Exported types such
 * as `ReplayOptions` are no part of a module's `typeof`, so only values are compared. All of this
 * is gone at run time, so no row loads a module. `sameShape.test.ts` searches this file as text
 * for the browser's paths, so they must stay in single quotes and without an ending.
 */
export type StandIns = [
  StandsIn<typeof import('./accessibility'), typeof import('./accessibility.web')>,
  StandsIn<typeof import('./alert'), typeof import('./alert.web')>,
  StandsIn<typeof import('./analytics'), typeof import('./analytics.web')>,
  StandsIn<typeof import('./audioRecorder'), typeof import('./audioRecorder.web')>,
  StandsIn<typeof import('./Blur'), typeof import('./Blur.web')>,
  StandsIn<typeof import('./backButton'), typeof import('./backButton.web')>,
  StandsIn<typeof import('./bluetooth'), typeof import('./bluetooth.web')>,
  StandsIn<typeof import('./cipher'), typeof import('./cipher.web')>,
  StandsIn<typeof import('./clipboard'), typeof import('./clipboard.web')>,
  StandsIn<typeof import('./colourScheme'), typeof import('./colourScheme.web')>,
  StandsIn<typeof import('./coveredTop'), typeof import('./coveredTop.web')>,
  StandsIn<typeof import('./device'), typeof import('./device.web')>,
  StandsIn<typeof import('./documentPicker'), typeof import('./documentPicker.web')>,
  StandsIn<typeof import('./Drawing'), typeof import('./Drawing.web')>,
  StandsIn<typeof import('./download'), typeof import('./download.web')>,
  StandsIn<typeof import('./fileViewer'), typeof import('./fileViewer.web')>,
  StandsIn<typeof import('./files'), typeof import('./files.web')>,
  StandsIn<typeof import('./fonts'), typeof import('./fonts.web')>,
  StandsIn<typeof import('./formPart'), typeof import('./formPart.web')>,
  StandsIn<typeof import('./Gradient'), typeof import('./Gradient.web')>,
  StandsIn<typeof import('./haptics'), typeof import('./haptics.web')>,
  StandsIn<typeof import('./imagePicker'), typeof import('./imagePicker.web')>,
  StandsIn<typeof import('./inert'), typeof import('./inert.web')>,
  StandsIn<typeof import('./kv'), typeof import('./kv.web')>,
  StandsIn<typeof import('./layoutDirection'), typeof import('./layoutDirection.web')>,
  StandsIn<typeof import('./links'), typeof import('./links.web')>,
  StandsIn<typeof import('./location'), typeof import('./location.web')>,
  StandsIn<typeof import('./modalFocus'), typeof import('./modalFocus.web')>,
  StandsIn<typeof import('./network'), typeof import('./network.web')>,
  StandsIn<typeof import('./orientation'), typeof import('./orientation.web')>,
  StandsIn<typeof import('./pageClose'), typeof import('./pageClose.web')>,
  StandsIn<
    typeof import('./notificationPermission'),
    typeof import('./notificationPermission.web')
  >,
  StandsIn<typeof import('./notifications'), typeof import('./notifications.web')>,
  StandsIn<typeof import('./optionList'), typeof import('./optionList.web')>,
  StandsIn<typeof import('./packageInstaller'), typeof import('./packageInstaller.web')>,
  StandsIn<typeof import('./pushMessages'), typeof import('./pushMessages.web')>,
  StandsIn<typeof import('./recordingStore'), typeof import('./recordingStore.web')>,
  StandsIn<typeof import('./replay'), typeof import('./replay.web')>,
  StandsIn<typeof import('./restart'), typeof import('./restart.web')>,
  StandsIn<typeof import('./runtimeErrors'), typeof import('./runtimeErrors.web')>,
  StandsIn<typeof import('./secrets'), typeof import('./secrets.web')>,
  StandsIn<typeof import('./share'), typeof import('./share.web')>,
  StandsIn<typeof import('./undoKeys'), typeof import('./undoKeys.web')>,
  StandsIn<typeof import('./webPage'), typeof import('./webPage.web')>,
  StandsIn<typeof import('./tabLock'), typeof import('./tabLock.web')>,
  StandsIn<typeof import('./touchLock'), typeof import('./touchLock.web')>,
  StandsIn<typeof import('./TimePicker'), typeof import('./TimePicker.web')>,
];
