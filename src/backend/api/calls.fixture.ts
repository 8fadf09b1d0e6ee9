/*
 * Holds a table of calls to ApiService, with the arguments of each and the request the server must
 * receive for them. Small helpers write the expected body in one of three kinds and build the
 * forms that are passed in. The rows are grouped by subject and joined at the end into callCases,
 * the list to run through. Everything is built once on import, forms included, so whoever uses a
 * row must leave its arguments as they are.
 */
import type { ApiService } from './apiService';

/**
 * Derived from the object itself, so a row for a renamed or removed call no longer compiles. The
 * import is for types and loads none of the API code.
 */
export type Operation = keyof typeof ApiService;

/** The fields of a body, by the kind of body that carries them. */
export interface CallBody {
  /**
   * The kind matters as much as the fields: json keeps numbers, null and nesting, while the other
   * two carry text under flat names.
   */
  kind: 'json' | 'form' | 'encoded';
  fields: unknown;
}

/**
 * What the server must receive of a call. Addresses are those below the mobile base, or whole; null
 * stands for a call that asks nobody.
 */
type CallCase = [operation: Operation, args: unknown[], request: string | null, body?: CallBody];

/**
 * Takes any value, since a JSON body must arrive with its types intact: user_id 3 stays a number.
 */
const json = (fields: unknown): CallBody => ({ kind: 'json', fields });
/**
 * Takes text values only. Nesting has to be written out in the field names, as in 'data[0][value]'
 * with the value '72.5'.
 */
const form = (fields: Record<string, string>): CallBody => ({ kind: 'form', fields });
/**
 * Used in this table for DELETE requests that carry fields, such as the code of a metric or the
 * user_id of a disconnected account.
 */
const encoded = (fields: Record<string, string>): CallBody => ({ kind: 'encoded', fields });

/** What the table writes for a file, whatever it holds. */
export const A_FILE = '(file)';

/** A form with these fields and a file. */
function formOf(fields: Record<string, string>, file?: string): FormData {
  const data = new FormData();
  // Names are appended as given, so a bracketed name like 'files[0]' reaches the form unchanged.
  for (const [name, value] of Object.entries(fields)) data.append(name, value);
  // The second parameter is the name of the form field, not of the file. The content and 'x.bin'
  // do not matter, as the table writes (file) for whatever is sent.
  if (file) data.append(file, new Blob(['x']), 'x.bin');
  return data;
}

/**
 * The same two dates as in days below, written as the query they must become. A change to one has
 * to be made in the other, and in the rows that spell the dates out.
 */
const range = 'start_date=2025-03-01&end_date=2025-03-31';
const days = { start_date: '2025-03-01', end_date: '2025-03-31' };
/**
 * Serves as argument and as expected body, which states that the call must pass it on untouched.
 */
const event = { user_id: 3, data: { name: 'Race', event_date: '2025-03-20 00:00:00' } };
/**
 * Sent in two ways: createAtp turns it into form fields, updateAtp sends it as JSON.
 */
const plan = { user_id: 3, name: 'Season', phases: [{ key: 'base', weeks: [450] }] };
/**
 * The plan above after flattening. Each step into an object or list adds a pair of brackets, so
 * the 450 of the first week in the first phase becomes 'phases[0][weeks][0]' with the text '450'.
 */
const planForm = {
  user_id: '3',
  name: 'Season',
  'phases[0][key]': 'base',
  'phases[0][weeks][0]': '450',
};

/**
 * The space in '3.14 b' must arrive as %20. The impression goes out as it came in, with revision
 * still a number.
 */
const app: CallCase[] = [
  ['checkVersion', ['3.14 b', 'ios'], 'GET /app/check-version?version=3.14%20b&platform=ios'],
  [
    'getSurveyCampaign',
    ['android', '3.14.76'],
    'GET /survey-campaign?platform=android&version=3.14.76',
  ],
  ['getSurveyCampaign', ['', ''], 'GET /survey-campaign?'],
  [
    'recordSurveyImpression',
    [{ platform: 'ios', version: '3', revision: 2, display_id: 'd' }],
    'POST /survey-campaign/impressions',
    json({ platform: 'ios', version: '3', revision: 2, display_id: 'd' }),
  ],
];

/**
 * Logins take a plain object but send a form. CompleteNewRegister follows its argument instead: a
 * FormData goes out as a form, a plain object as JSON. Asking for a password reset and performing
 * it share one address and differ in their fields. Names can mislead here, as Register posts to
 * completeRegister and CompleteNewRegister to register. An email of null has to survive in the
 * JSON body of a profile update, and deleting the profile image is a POST.
 */
const account: CallCase[] = [
  ['CheckMobile', [{ mobile: '0912' }], 'POST /api/v1/check-mobile', form({ mobile: '0912' })],
  [
    'LoginWithPassword',
    [{ mobile: '0912', password: 'p' }],
    'POST /api/v1/login-with-password',
    form({ mobile: '0912', password: 'p' }),
  ],
  ['SendOtp', [formOf({ mobile: '0912' })], 'POST /api/v1/send-otp', form({ mobile: '0912' })],
  [
    'LoginOTP',
    [{ mobile: '0912', otp: '1234' }],
    'POST /api/v1/login-by-otp',
    form({ mobile: '0912', otp: '1234' }),
  ],
  ['RequestPasswordReset', ['0912'], 'POST /api/v1/resetPassword', json({ mobile: '0912' })],
  [
    'ResetPassword',
    ['0912', '1234', 'p'],
    'POST /api/v1/resetPassword',
    json({ mobile: '0912', otp: '1234', password: 'p' }),
  ],
  [
    'Register',
    [formOf({ first_name: 'A', role_id: '2' })],
    'POST /api/v1/completeRegister',
    form({ first_name: 'A', role_id: '2' }),
  ],
  [
    'CompleteNewRegister',
    [formOf({ mobile: '0935' })],
    'POST /api/v1/register',
    form({ mobile: '0935' }),
  ],
  [
    'CompleteNewRegister',
    [{ mobile: '0935', password: 'p' }],
    'POST /api/v1/register',
    json({ mobile: '0935', password: 'p' }),
  ],
  ['getMe', [], 'GET /api/v1/me'],
  ['getCachedMe', [], null],
  [
    'updateProfile',
    [{ first_name: 'A', email: null }, '3'],
    'PATCH /user/3',
    json({ first_name: 'A', email: null }),
  ],
  ['updateSettingZone', [{ weight: 70 }, 3], 'PATCH /setting/user/3', json({ weight: 70 })],
  ['updateSettingMetrics', [{ data: [1, 2] }, 3], 'PATCH /metric/user/3', json({ data: [1, 2] })],
  ['getMetricOptions', [], 'GET /metric/'],
  [
    'updateProfileImage',
    [3, formOf({}, 'image')],
    'POST /account/update-profile-image/3',
    form({ image: A_FILE }),
  ],
  [
    'updateCoachLogo',
    [3, formOf({}, 'image')],
    'POST /account/update-coach-logo/3',
    form({ image: A_FILE }),
  ],
  ['deleteProfileImage', [3], 'POST /account/delete-profile-image/3'],
];

/**
 * Calls with an optional athlete or date drop the whole query when it is not given. The kept and
 * cached reads must not send anything, so their request is null. sendCoachRequest fills in
 * replace_coach as false when the caller says nothing. In the search for an assistant the plus
 * sign of '+98 912' has to become %2B, since a bare plus in a query is commonly read as a space.
 * Removing an athlete is a POST with an empty JSON object, whereas removing an assistant is a
 * DELETE.
 */
const coaching: CallCase[] = [
  ['getAthletes', [], 'GET /user/get-athletes'],
  ['getCachedAthletes', [], null],
  ['getAthleteDetails', [3], 'GET /account/athlete-details?id=3'],
  ['getAthleteHome', [], 'GET /athlete/home'],
  ['getAthleteHome', [3], 'GET /athlete/home?user_id=3'],
  ['keptAthleteHome', [], null],
  ['keptAthleteZones', [3], null],
  ['keptCalendar', [3, 'ramp'], null],
  ['getCoachDashboardOverview', [], 'GET /coach/dashboard/overview'],
  ['getCoachDashboardOverview', ['2025-03-01'], 'GET /coach/dashboard/overview?date=2025-03-01'],
  ['getDashboardAiInsights', [], 'GET /ai/dashboard/insights'],
  ['getDashboardAiInsights', [3], 'GET /ai/dashboard/insights?user_id=3'],
  [
    'findAthleteByMobile',
    ['0912'],
    'POST /account/find-athlete-by-mobile',
    json({ mobile: '0912' }),
  ],
  [
    'sendCoachRequest',
    [3],
    'POST /account/send-coach-request',
    json({ athlete_id: 3, replace_coach: false }),
  ],
  ['removeAthleteFromAccount', [3], 'POST /account/remove-athlete/3', json({})],
  ['getRecommendedCoaches', [], 'GET /athlete/recommended-coaches'],
  ['findCoachByMobile', ['0912'], 'POST /athlete/find-coach-by-mobile', json({ mobile: '0912' })],
  [
    'sendAthleteCoachRequest',
    [5, true],
    'POST /athlete/send-coach-request',
    json({ coach_id: 5, replace_coach: true }),
  ],
  [
    'searchAssistantCoachByMobile',
    ['+98 912'],
    'GET /account/search-assistant-coach?mobile=%2B98%20912',
  ],
  ['getAthleteAssistantCoaches', [3], 'GET /account/assistant-assignments/athlete/3'],
  [
    'addAssistantCoach',
    [{ athlete_id: 3, assistant_coach_id: 6, permissions: { view: true } }],
    'POST /account/assistant-assignments',
    json({ athlete_id: 3, assistant_coach_id: 6, permissions: { view: true } }),
  ],
  ['removeAssistantCoach', [8], 'DELETE /account/assistant-assignments/8'],
];

/**
 * Athletes and coaches have separate addresses, and the calls choose between them in two ways.
 * Accepting and declining have one method for each role. Marking as read takes a flag as its first
 * argument, where true means the address without /athlete. The page is 1 unless given, and
 * count_only appears in the query when just the number is wanted.
 */
const notifications: CallCase[] = [
  ['getNotification', [], 'GET /athlete/notifications?page=1'],
  ['getNotification', [1, true], 'GET /athlete/notifications?page=1&count_only=1'],
  ['getCoachNotifications', [2], 'GET /notifications?page=2'],
  ['acceptCoachRequest', [4], 'POST /athlete/notifications/coach-request/4/accept'],
  ['declineCoachRequest', [4], 'POST /athlete/notifications/coach-request/4/decline'],
  ['acceptCoachRequestAsCoach', [4], 'POST /account/notifications/coach-request/4/accept'],
  ['declineCoachRequestAsCoach', [4], 'POST /account/notifications/coach-request/4/decline'],
  ['readAllNotifications', [], 'PUT /athlete/notifications/mark-all-as-read'],
  ['readAllNotifications', [true], 'PUT /notifications/mark-all-as-read'],
  [
    'markNotificationsAsRead',
    [false, [1, 2]],
    'PUT /athlete/notifications/mark-as-read',
    json({ notification_ids: [1, 2] }),
  ],
  [
    'markNotificationsAsRead',
    [true, [1]],
    'PUT /notifications/mark-as-read',
    json({ notification_ids: [1] }),
  ],
];

/**
 * A trailing true moves an event call below /athlete and changes nothing else. The code
 * 'provider:a&b' has to be escaped, or its & would end the parameter early. A new metric travels
 * as a form, so 72.5 becomes text under data[0][value], while a change is JSON and may hold an
 * empty list. The name of the file field comes from the caller's form: 'files[0]' for a new note,
 * 'file' for an attachment or a health document.
 */
const calendar: CallCase[] = [
  ['getCalenderEvents', [3, '2025-03-01', '2025-03-31'], `GET /calendar/user/3?${range}`],
  ['getUserEventsInRange', [3, '2025-03-01', '2025-03-31'], `GET /event/user/3?${range}`],
  ['getEventTypes', [], 'GET /event/sport-types'],
  ['getEventDay', [9], 'GET /event/get-event/9'],
  ['getEventDay', [9, true], 'GET /athlete/event/get-event/9'],
  ['addEvent', [event], 'POST /event/add-event', json(event)],
  ['addEvent', [event, true], 'POST /athlete/event/add-event', json(event)],
  ['updateEventDay', [9, event], 'PATCH /event/9', json(event)],
  ['updateEventDay', [9, event, true], 'PATCH /athlete/event/9', json(event)],
  ['deleteEvent', [9], 'DELETE /event/9'],
  ['deleteEvent', [9, true], 'DELETE /athlete/event/9'],
  ['getMetrics', [3], 'GET /calendar/get-user-metrics/3'],
  [
    'getMetricDay',
    [3, 'provider:a&b'],
    'GET /calendar/get-metric-by-unique-code?unique_code=provider%3Aa%26b&user_id=3',
  ],
  [
    'addMetric',
    [{ user_id: 3, date: '2025-03-01 08:00:00', data: [{ metric_type_id: 1, value: 72.5 }] }],
    'POST /calendar/add-metric-data',
    form({
      user_id: '3',
      date: '2025-03-01 08:00:00',
      'data[0][metric_type_id]': '1',
      'data[0][value]': '72.5',
    }),
  ],
  [
    'updateMetricDay',
    [{ user_id: 3, unique_code: 'c', data: [] }],
    'PATCH /calendar/update-metric-data',
    json({ user_id: 3, unique_code: 'c', data: [] }),
  ],
  [
    'deleteMetric',
    [{ unique_code: 'a b' }],
    'DELETE /calendar/delete-metrics',
    encoded({ unique_code: 'a b' }),
  ],
  [
    'addText',
    [formOf({ title: 'T' }, 'files[0]')],
    'POST /note',
    form({ title: 'T', 'files[0]': A_FILE }),
  ],
  ['getNotes', [6], 'GET /note/6'],
  ['updateNotes', [6, { title: 'T' }], 'PATCH /note/6', json({ title: 'T' })],
  ['deleteNotes', [6], 'DELETE /note/6'],
  [
    'addNoteAttachment',
    [6, formOf({}, 'file')],
    'POST /note/6/upload-file',
    form({ file: A_FILE }),
  ],
  ['deleteNotesAttachments', [11], 'DELETE /note/file/11'],
  [
    'analyzeHealthDocument',
    [formOf({ user_id: '3' }, 'file')],
    'POST /health-documents/analyze',
    form({ user_id: '3', file: A_FILE }),
  ],
  ['getHealthDocument', [12], 'GET /health-documents/12'],
  ['deleteHealthDocument', [12], 'DELETE /health-documents/12'],
];

/**
 * The athlete passed to the outcome calls does not show in the request. A null exclude id is left
 * out of the query, while 7 becomes exclude_id=7. Half an emoji must be sent as the replacement
 * character %EF%BF%BD, because encodeURIComponent throws on a lone surrogate. In a form null turns
 * into empty text, as for the comments of a new workout, but the JSON of an update keeps it. A
 * recorded workout is sent as a few plain fields plus a file named payload_gzip; started_at is not
 * among those fields.
 */
const workouts: CallCase[] = [
  ['getWorkoutTypes', [], null],
  ['keptWorkoutDay', [7], null],
  ['getWorkoutDay', [7], 'GET /workout/7'],
  ['getWorkoutDetails', [7], 'GET /workout/7/details'],
  ['getWorkoutData', [7], 'GET /workout/7/data'],
  ['getCachedWorkoutData', [7], null],
  [
    'saveWorkoutOutcome',
    [7, { method: 'quick', status: 'completed' }, 3],
    'PUT /workout/7/outcome',
    json({ method: 'quick', status: 'completed' }),
  ],
  ['clearWorkoutOutcome', [7, 3], 'DELETE /workout/7/outcome'],
  ['getWorkoutOutcomeActivities', [7], 'GET /workout/7/outcome/activities?'],
  [
    'getWorkoutOutcomeActivities',
    [7, 'دو'],
    'GET /workout/7/outcome/activities?search=%D8%AF%D9%88',
  ],
  // As a cut leaves an emoji behind.
  [
    'getWorkoutOutcomeActivities',
    [7, 'a\ud83d'],
    'GET /workout/7/outcome/activities?search=a%EF%BF%BD',
  ],
  ['getWorkoutPowerQuality', [7], 'GET /workout/7/power-quality'],
  [
    'requestWorkoutPowerReview',
    [7, { version: 4, note: 'New meter' }],
    'POST /workout/7/power-quality/review-request',
    json({ version: 4, note: 'New meter' }),
  ],
  ['getWorkoutFtpRecommendation', [7], 'GET /workout/7/ftp-recommendation'],
  ['applyWorkoutFtpRecommendation', [7], 'POST /workout/7/ftp-recommendation/apply'],
  [
    'calculateSelectedRange',
    [7, 3, 0, 90],
    'GET /workout/calculate-selected-range-data/7/user/3?start_time=0&end_time=90',
  ],
  [
    'getSelectedRange',
    [7, 3, 0, 90],
    'GET /workout/calculate-selected-range-data/7/user/3?start_time=0&end_time=90',
  ],
  ['searchCompletedWorkouts', [3, 'a&b', null], 'GET /workout/search-completed/user/3?q=a%26b'],
  ['searchCompletedWorkouts', [3, '', 7], 'GET /workout/search-completed/user/3?q=&exclude_id=7'],
  [
    'addComment',
    [{ workout_id: 7, comment_type: 2, description: 'hi' }],
    'POST /workout/add-comment',
    form({ workout_id: '7', comment_type: '2', description: 'hi' }),
  ],
  ['deleteComment', [2], 'DELETE /workout/comment/2'],
  [
    'addWorkout',
    [{ user_id: 3, data: { workout: { title: 'Run', workout_type_id: 1 }, comments: null } }],
    'POST /workout/create-workout',
    form({
      user_id: '3',
      'data[workout][title]': 'Run',
      'data[workout][workout_type_id]': '1',
      'data[comments]': '',
    }),
  ],
  [
    'updateWorkout',
    [7, { feeling: '4', rpe: null }],
    'PATCH /workout/7',
    json({ feeling: '4', rpe: null }),
  ],
  ['deleteWorkout', [7], 'DELETE /workout/7'],
  [
    'addWorkoutAttachment',
    [7, formOf({}, 'files[]')],
    'POST /workout/7/attach-files',
    form({ 'files[]': A_FILE }),
  ],
  ['deleteWorkoutAttachments', [2], 'DELETE /workout/file/2'],
  [
    'uploadWorkoutFromCalendar',
    [formOf({ user_id: '3' }, 'fit_file')],
    'POST /workout/upload-fit-file',
    form({ user_id: '3', fit_file: A_FILE }),
  ],
  [
    'uploadTcxFromCalendar',
    [formOf({ user_id: '3' }, 'tcx_file')],
    'POST /workout/upload-tcx-file',
    form({ user_id: '3', tcx_file: A_FILE }),
  ],
  ['getSyncedFitFiles', [3], 'GET /workout/synced-fit-files?user_id=3'],
  ['getSyncedFitFiles', [3, 99], 'GET /workout/synced-fit-files?user_id=3&since=99'],
  [
    'uploadRecordedWorkout',
    [{ user_id: 3, session_id: 's', started_at: '2025-03-01', sport_type: 'running' }],
    'POST /workout/from-recording',
    form({
      user_id: '3',
      session_id: 's',
      sport_type: 'running',
      payload_gzip: A_FILE,
    }),
  ],
  [
    'generateFromPrompt',
    [{ prompt: 'easy run', user_id: 3 }],
    'POST /workout/generate-from-prompt',
    json({ prompt: 'easy run', user_id: 3 }),
  ],
  [
    'transcribePromptAudio',
    [formOf({ locale: 'fa' }, 'audio')],
    'POST /workout/transcribe-prompt-audio',
    form({ locale: 'fa', audio: A_FILE }),
  ],
];

/**
 * Goes in and must come out unchanged in the four rows that calculate zones or update their
 * labels.
 */
const zones = { zone_type: 'power', ftp: 250 };

/**
 * The calls for an athlete's own zones name no id in the address. addChart takes the athlete first
 * and the chart second, but the address has them the other way round: (3, 5) becomes 5/user/3. Its
 * settings are wrapped, so days becomes 'setting[days]', and without settings there is no body. A
 * range that starts and ends on the same day shrinks to a single date parameter. In queries null
 * and undefined are dropped, true becomes 1, and the plus of '75+' is escaped.
 */
const analysis: CallCase[] = [
  ['getAthleteZones', [3], 'GET /account/athlete-zones/user/3'],
  ['calculateUserZones', [3, zones], 'PATCH /user/3/calculate-zones', json(zones)],
  ['calculateAthleteOwnZones', [zones], 'PATCH /athlete/user/calculate-zones', json(zones)],
  ['updateZoneLabels', [3, zones], 'PATCH /user/3/update-zone-labels', json(zones)],
  ['updateAthleteOwnZoneLabels', [zones], 'PATCH /athlete/user/update-zone-labels', json(zones)],
  [
    'createAthleteZones',
    [3, { zones: [{ label: 'Z1' }] }],
    'POST /account/create-athlete-zones/3',
    form({ 'zones[0][label]': 'Z1' }),
  ],
  [
    'createAthleteOwnZones',
    [{ ftp: 250 }],
    'POST /athlete/user/create-zones',
    form({ ftp: '250' }),
  ],
  ['getCharts', [3, {}], 'GET /chart/all-charts/user/3'],
  ['getCharts', [3, { range: 90 }], 'GET /chart/all-charts/user/3?range=90'],
  ['getDefaultCharts', [], 'GET /chart/default-chart'],
  [
    'updateChart',
    [2, { setting: { a: 1 } }],
    'PATCH /chart/chart-setting/2',
    json({ setting: { a: 1 } }),
  ],
  [
    'updatePriority',
    [{ priorities: [{ id: 2, index: 0 }] }],
    'PATCH /chart/chart-priority',
    json({ priorities: [{ id: 2, index: 0 }] }),
  ],
  ['addChart', [3, 5], 'POST /chart/create-user-chart/5/user/3'],
  [
    'addChart',
    [3, 5, { days: 7 }],
    'POST /chart/create-user-chart/5/user/3',
    form({ 'setting[days]': '7' }),
  ],
  ['deleteChart', [2], 'DELETE /chart/user-charts/2'],
  [
    'recalculateTrainingMetrics',
    [2, 3, { ...days, ctl_period: 42 }],
    'POST /chart/recalculate-training-metrics/2/user/3',
    form({ ...days, ctl_period: '42' }),
  ],
  [
    'getChartsSelectedDateEvents',
    [3, '2025-03-01', '2025-03-01'],
    'GET /chart/date-items/user/3?date=2025-03-01',
  ],
  [
    'getChartsSelectedDateEvents',
    [3, '2025-03-01', '2025-03-31'],
    `GET /chart/date-items/user/3?${range}`,
  ],
  [
    'getPowerDurationCurve',
    [3, { ...days, peak_type: 'power', exclude_workout_id: null }],
    `GET /analyze/power-duration-curve/user/3?${range}&peak_type=power`,
  ],
  ['getAdvancedPerformance', [3, days], `GET /analyze/advanced-performance/user/3?${range}`],
  ['getRunningProfile', [3, { period: '90d' }], 'GET /athletes/3/running-profile?period=90d'],
  [
    'getRecordHistory',
    [3, { peak_type: 'power5min', limit: 80, all_time: true, best_only: true }],
    'GET /records/history/user/3?peak_type=power5min&limit=80&all_time=1&best_only=1',
  ],
  [
    'getRecordComparison',
    [3, { peak_type: 'power5min', start_date: undefined, age_group: '75+' }],
    'GET /records/comparison/user/3?peak_type=power5min&age_group=75%2B',
  ],
  ['listComparisons', [3], 'GET /comparisons/user/3'],
  [
    'createComparison',
    [3, { name: 'A and B', workout_a_id: 7 }],
    'POST /comparisons/user/3',
    json({ name: 'A and B', workout_a_id: 7 }),
  ],
  ['deleteComparison', [4], 'DELETE /comparisons/4'],
];

/**
 * Two levels deep on purpose: addExercise must flatten it to 'data[exercise][title]', while
 * updateExercise sends it whole as JSON.
 */
const exercise = { data: { exercise: { title: 'Hills' } } };

/**
 * Creating sends a form by POST, changing sends JSON by PUT. The order of arguments differs
 * between calls: updateLibrary and updateExercise take the body before the id, while updateAtp and
 * addExercise take the id first. For a week of the plan the bare number is wrapped, so 430 arrives
 * as { tss: 430 }. The slash in the conversation id 'a/b' must become %2F, or it would split the
 * address into one more segment.
 */
const plans: CallCase[] = [
  ['getAtpForUser', [3], 'GET /atp/user/3'],
  ['createAtp', [plan], 'POST /atp', form(planForm)],
  ['updateAtp', [2, plan], 'PUT /atp/2', json(plan)],
  ['updateAtpWeek', [2, 5, 430], 'PUT /atp/2/weeks/5', json({ tss: 430 })],
  ['updateAtpMonitoring', [2, { revision: 1 }], 'PUT /atp/2/monitoring', json({ revision: 1 })],
  ['deleteAtp', [2], 'DELETE /atp/2'],
  ['getAllLibrary', [], 'GET /athlete/library/all-libraries'],
  ['keptLibrary', [], null],
  ['addLibrary', [{ lib_name: 'Hills' }], 'POST /library/create', form({ lib_name: 'Hills' })],
  ['updateLibrary', [{ lib_name: 'Hills' }, 2], 'PUT /library/2', json({ lib_name: 'Hills' })],
  ['deleteLibrary', [2], 'DELETE /library/2'],
  [
    'addExercise',
    [2, exercise],
    'POST /library/2/exercise/create',
    form({ 'data[exercise][title]': 'Hills' }),
  ],
  ['getExercise', [5], 'GET /library/exercise/5'],
  ['updateExercise', [exercise, 5], 'PUT /library/exercise/5', json(exercise)],
  ['deleteExercise', [5], 'DELETE /library/exercise/5'],
  [
    'addExerciseToWorkout',
    [5, { user_id: 3, selected_day: '2025-03-01' }],
    'POST /library/exercise/5/add-to-workout',
    form({ user_id: '3', selected_day: '2025-03-01' }),
  ],
  ['assistantBootstrap', [], 'GET /ai/assistant'],
  ['assistantConversation', ['a/b'], 'GET /ai/assistant/conversations/a%2Fb'],
  [
    'assistantChat',
    [{ message: 'Hi', request_id: 'r' }],
    'POST /ai/assistant/chat',
    json({ message: 'Hi', request_id: 'r' }),
  ],
];

/**
 * Through the general call wahoo keeps an address of its own, while strava lies below
 * /integrations. Garmin takes the athlete in the path; the others take it as user_id in the query.
 * Disconnecting sends the athlete as encoded text, so 3 becomes '3', and without an athlete there
 * is no body. An export to Strava is asked for with GET and started by POST on the same address,
 * with an empty JSON object.
 */
const integrations: CallCase[] = [
  ['getGarminToken', ['3'], 'GET /garmin/auth/3?client=mobile'],
  ['disconnectGarmin', [3], 'DELETE /garmin/account', encoded({ user_id: '3' })],
  ['getWahooAuthUrl', [], 'GET /wahoo/auth?client=mobile'],
  ['disconnectWahoo', [], 'DELETE /wahoo/account'],
  ['getCloudIntegrationAuthUrl', ['wahoo', 3], 'GET /wahoo/auth?client=mobile&user_id=3'],
  [
    'getCloudIntegrationAuthUrl',
    ['strava', 3],
    'GET /integrations/strava/auth?client=mobile&user_id=3',
  ],
  ['disconnectCloudIntegration', ['wahoo', 3], 'DELETE /wahoo/account', encoded({ user_id: '3' })],
  [
    'disconnectCloudIntegration',
    ['strava', 3],
    'DELETE /integrations/strava/account',
    encoded({ user_id: '3' }),
  ],
  ['getStravaExport', [7], 'GET /integrations/strava/workouts/7/export'],
  ['sendToStrava', [7], 'POST /integrations/strava/workouts/7/export', json({})],
];

/**
 * A new group has to be spread in here, or its rows reach nobody, as the single groups are not
 * exported.
 */
export const callCases: CallCase[] = [
  ...app,
  ...account,
  ...coaching,
  ...notifications,
  ...calendar,
  ...workouts,
  ...analysis,
  ...plans,
  ...integrations,
];
