/*
 * Holds the wording of messages and picks the one for the language of a call. Code names a message
 * by its Persian sentence, which is both the key of the table and the Persian answer; `say` takes
 * the request, asks `languageOf` which language applies, and looks the sentence up. `Said` is
 * derived from the keys, so a `Problem` or a check given to `demand` compiles only with a listed
 * sentence or a note that begins with "The ". Rewording a key therefore changes the Persian answer
 * and breaks each typed use of the old sentence until it is changed too.
 */
import type { Context } from 'hono';

/**
 * What the server says to people, in English and Arabic, by its Persian wording. Where an athlete has a
 * coach, the app asks by itself: the other languages say so by a word that it knows.
 */
const TEXTS = {
  'انجام شد.': ['Done.', 'تم.'],
  'خطای سرور': ['The server failed.', 'حدث خطأ في الخادم.'],
  'موردی پیدا نشد.': ['Nothing was found.', 'لم يُعثر على شيء.'],
  'به این بخش دسترسی ندارید.': [
    'You have no access to this.',
    'لا تملك صلاحية الوصول إلى هذا القسم.',
  ],
  'برای ادامه دوباره وارد شوید.': ['Sign in again to go on.', 'سجّل الدخول مرة أخرى للمتابعة.'],
  'تعداد درخواست‌ها زیاد است. کمی صبر کنید.': [
    'Too many requests. Wait a moment.',
    'الطلبات كثيرة. انتظر قليلًا.',
  ],
  'این مورد الزامی است.': ['This field is required.', 'هذا الحقل مطلوب.'],
  'تاریخ معتبر نیست.': ['The date is not valid.', 'التاريخ غير صالح.'],
  'تاریخ شروع معتبر نیست.': ['The start date is not valid.', 'تاريخ البداية غير صالح.'],
  'تاریخ پایان معتبر نیست.': ['The end date is not valid.', 'تاريخ النهاية غير صالح.'],
  'بازه معتبر نیست.': ['The range is not valid.', 'النطاق غير صالح.'],

  'شماره موبایل یا رمز عبور درست نیست.': [
    'The mobile number or the password is wrong.',
    'رقم الجوال أو كلمة المرور غير صحيحة.',
  ],
  'کد نامعتبر یا منقضی شده است.': [
    'The code is wrong or has expired.',
    'الرمز غير صحيح أو انتهت صلاحيته.',
  ],
  'حسابی با این شماره پیدا نشد.': [
    'There is no account with this number.',
    'لا يوجد حساب بهذا الرقم.',
  ],
  'لطفاً شماره موبایل معتبر وارد کنید.': ['Enter a valid mobile number.', 'أدخل رقم جوال صالحًا.'],
  'شماره موبایل معتبر نیست.': ['The mobile number is not valid.', 'رقم الجوال غير صالح.'],
  'این شماره قبلاً ثبت شده است.': ['This number is already registered.', 'هذا الرقم مسجَّل من قبل.'],
  'رمز عبور باید حداقل ۶ کاراکتر باشد.': [
    'The password needs at least 6 characters.',
    'يجب ألا تقل كلمة المرور عن 6 أحرف.',
  ],
  'نام را وارد کنید.': ['Enter the first name.', 'أدخل الاسم الأول.'],
  'نام خانوادگی را وارد کنید.': ['Enter the last name.', 'أدخل اسم العائلة.'],
  'جنسیت را انتخاب کنید.': ['Choose the gender.', 'اختر الجنس.'],
  'نقش را انتخاب کنید.': ['Choose the role.', 'اختر الدور.'],
  'رشته را انتخاب کنید.': ['Choose the sport.', 'اختر الرياضة.'],
  'یک تصویر انتخاب کنید.': ['Choose a picture.', 'اختر صورة.'],
  'ایمیل معتبر نیست.': ['The email address is not valid.', 'البريد الإلكتروني غير صالح.'],
  'جنسیت معتبر نیست.': ['The gender is not valid.', 'الجنس غير صالح.'],
  'سن معتبر نیست.': ['The age is not valid.', 'العمر غير صالح.'],
  'وزن معتبر نیست.': ['The weight is not valid.', 'الوزن غير صالح.'],
  'زبان پشتیبانی نمی‌شود.': ['This language is not supported.', 'هذه اللغة غير مدعومة.'],

  'برای افزودن مربی کمکی، ابتدا باید مربی اصلی داشته باشید.': [
    'You need a primary coach before adding an assistant coach.',
    'تحتاج إلى مدرب رئيسي قبل إضافة مدرب مساعد.',
  ],
  'شما مربی دارید؛ برای تغییر مربی تأیید کنید.': [
    'coach_change_confirmation_required',
    'coach_change_confirmation_required',
  ],
  'این ارتباط از قبل برقرار است.': ['You are already connected.', 'أنتما مرتبطان من قبل.'],
  'درخواست قبلی هنوز در انتظار پاسخ است.': [
    'The earlier request still waits for an answer.',
    'الطلب السابق ما زال بانتظار الرد.',
  ],
  'به این درخواست پاسخ داده شده است.': [
    'This request has been answered.',
    'تم الرد على هذا الطلب.',
  ],
  'این مربی را نمی‌توان اضافه کرد.': ['This coach can’t be added.', 'لا يمكن إضافة هذا المدرب.'],
  'ورزشکار پیدا نشد.': ['The athlete was not found.', 'لم يُعثر على الرياضي.'],
  'تعداد ورزشکاران زیاد است.': ['There are too many athletes.', 'عدد الرياضيين كبير جدًا.'],

  'نام تمرین الزامی است.': ['The workout needs a name.', 'اسم التمرين مطلوب.'],
  'تاریخ تمرین معتبر نیست.': ['The date of the workout is not valid.', 'تاريخ التمرين غير صالح.'],
  'نوع تمرین را انتخاب کنید.': ['Choose the kind of workout.', 'اختر نوع التمرين.'],
  'ساختار تمرین خوانده نشد.': [
    'The steps of the workout can’t be read.',
    'تعذّرت قراءة خطوات التمرين.',
  ],
  'این تمرین دادهٔ ثبت‌شده ندارد.': [
    'This workout has no recorded data.',
    'لا توجد بيانات مسجَّلة لهذا التمرين.',
  ],
  'روش ثبت نتیجه معتبر نیست.': [
    'The result can’t be reported in this way.',
    'طريقة تسجيل النتيجة غير صالحة.',
  ],
  'وضعیت نتیجه معتبر نیست.': ['The state of the result is not valid.', 'حالة النتيجة غير صالحة.'],
  'فعالیت انتخاب‌شده پیدا نشد.': [
    'The chosen activity was not found.',
    'لم يُعثر على النشاط المختار.',
  ],
  'پیشنهادی برای اعمال وجود ندارد.': [
    'There is no suggestion to apply.',
    'لا يوجد اقتراح لتطبيقه.',
  ],
  'صدایی ضبط نشده است.': ['Nothing was recorded.', 'لم يُسجَّل أي صوت.'],
  'فایلی فرستاده نشده است.': ['No file was sent.', 'لم يُرسل أي ملف.'],
  'داده‌ای فرستاده نشده است.': ['No data were sent.', 'لم تُرسل أي بيانات.'],
  'داده‌های ضبط خوانده نشد.': ['The recording can’t be read.', 'تعذّرت قراءة التسجيل.'],
  'ضبط از آن ورزشکار دیگری است.': [
    'The recording is another athlete’s.',
    'التسجيل يخص رياضيًا آخر.',
  ],
  'فایل خالی یا بزرگ‌تر از حد مجاز است.': [
    'The file is empty or too large.',
    'الملف فارغ أو أكبر من الحد المسموح.',
  ],
  'نوع فایل پذیرفته نیست.': [
    'Files of this kind are not accepted.',
    'هذا النوع من الملفات غير مقبول.',
  ],
  'فایل باید تصویر یا PDF باشد.': [
    'The file must be a picture or a PDF.',
    'يجب أن يكون الملف صورة أو PDF.',
  ],

  'توضیح خیلی کوتاه است.': ['The note is too short.', 'الملاحظة قصيرة جدًا.'],
  'این مورد در این فاصله تغییر کرده است.': [
    'This has changed in the meantime.',
    'تغيّر هذا في غضون ذلك.',
  ],

  'نام رویداد الزامی است.': ['The event needs a name.', 'اسم الحدث مطلوب.'],
  'رشته ورزشی را انتخاب کنید.': ['Choose the sport of the event.', 'اختر رياضة الحدث.'],
  'وضعیت شرکت معتبر نیست.': ['The participation is not valid.', 'حالة المشاركة غير صالحة.'],
  'این مقدار از منبع دیگری آمده است و اینجا تغییر نمی‌کند.': [
    'This value comes from another source and can’t be changed here.',
    'هذه القيمة من مصدر آخر ولا يمكن تغييرها هنا.',
  ],
  'متن گزارش خوانا نیست.': ['The report is not legible.', 'نص التقرير غير مقروء.'],
  'دست‌کم یک مقدار معتبر وارد کنید.': [
    'Enter at least one valid value.',
    'أدخل قيمة صالحة واحدة على الأقل.',
  ],
  'شاخص انتخاب‌شده وجود ندارد.': ['The chosen metric does not exist.', 'المؤشر المختار غير موجود.'],
  'این مقدار ممکن نیست.': ['This value is not possible.', 'هذه القيمة غير ممكنة.'],
  'منطقهٔ زمانی معتبر نیست.': ['The time zone is not valid.', 'المنطقة الزمنية غير صالحة.'],
  'پاسخ باید بین ۱ تا ۵ باشد.': ['Answers go from 1 to 5.', 'يجب أن تكون الإجابة بين 1 و5.'],
  'این روز در جای دیگری تغییر کرده است.': [
    'This day was changed elsewhere.',
    'تغيّر هذا اليوم في مكان آخر.',
  ],
  'اعلانی انتخاب نشده است.': ['No notification was chosen.', 'لم يُختر أي إشعار.'],
  'این سرویس پشتیبانی نمی‌شود.': ['This service is not supported.', 'هذه الخدمة غير مدعومة.'],

  'پایان برنامه باید بعد از شروع آن باشد.': [
    'The plan must end after it starts.',
    'يجب أن تنتهي الخطة بعد بدايتها.',
  ],
  'هفته‌های برنامه معتبر نیست.': ['The weeks of the plan are not valid.', 'أسابيع الخطة غير صالحة.'],
  'بار هفته باید بین ۰ تا ۳۰۰۰ باشد.': [
    'The load of a week goes from 0 to 3000.',
    'يجب أن يكون حمل الأسبوع بين 0 و3000.',
  ],
  'برنامه در جای دیگری تغییر کرده است. دوباره بارگذاری کنید.': [
    'The plan was changed elsewhere. Load it again.',
    'تغيّرت الخطة في مكان آخر. حمّلها من جديد.',
  ],
  'ترتیبی فرستاده نشده است.': ['No order was sent.', 'لم يُرسل أي ترتيب.'],
  'ثابت زمانی معتبر نیست.': ['The time constant is not valid.', 'الثابت الزمني غير صالح.'],
  'دامنهٔ محاسبه مشخص نیست.': ['It is not clear how far to calculate.', 'نطاق الحساب غير محدد.'],
  'نوع رکورد معتبر نیست.': ['The kind of record is not valid.', 'نوع الرقم القياسي غير صالح.'],
  'رکوردها خوانده نشد.': ['The records can’t be read.', 'تعذّرت قراءة السجلات.'],
  'دادهٔ توان کافی نیست.': ['There are not enough power data.', 'بيانات القدرة غير كافية.'],
  'تمرین طولانی کافی در این بازه نیست.': [
    'There are not enough long workouts in this range.',
    'لا توجد تمارين طويلة كافية في هذا النطاق.',
  ],

  'نوع ناحیه معتبر نیست.': ['The kind of zone is not valid.', 'نوع النطاق التدريبي غير صالح.'],
  'FTP معتبر نیست.': ['The FTP is not valid.', 'قيمة FTP غير صالحة.'],
  'ضربان آستانه معتبر نیست.': ['The threshold heart rate is not valid.', 'نبض العتبة غير صالح.'],
  'سرعت آستانه معتبر نیست.': ['The threshold speed is not valid.', 'سرعة العتبة غير صالحة.'],
  'روش محاسبه را انتخاب کنید.': ['Choose how to calculate.', 'اختر طريقة الحساب.'],
  'نام ناحیه نمی‌تواند خالی باشد.': ['A zone needs a name.', 'لا يمكن أن يكون اسم النطاق فارغًا.'],
  'هر ناحیه نام، کمینه و بیشینه می‌خواهد.': [
    'Each zone needs a name, a minimum and a maximum.',
    'يحتاج كل نطاق إلى اسم وحد أدنى وحد أعلى.',
  ],

  'شدت هدف تا سرعت آستانه پایین آورده شد.': [
    'The target was lowered to the threshold speed.',
    'خُفّضت الشدة المستهدفة إلى سرعة العتبة.',
  ],
  'این تمرین بیش از سه ساعت است.': [
    'This workout takes more than three hours.',
    'يستغرق هذا التمرين أكثر من ثلاث ساعات.',
  ],

  'تمرین جدید ثبت شد.': ['A new workout was recorded.', 'سُجّل تمرين جديد.'],
  'مقدار جدید ثبت شد.': ['A new value was entered.', 'سُجّلت قيمة جديدة.'],
  'جدول مسابقات بهار منتشر شد.': ['The spring races are out.', 'نُشر جدول سباقات الربيع.'],
  // The app has words of its own for these.
  ftp_suggested: ['ftp_suggested', 'ftp_suggested'],
  ftp_applied: ['ftp_applied', 'ftp_applied'],
  'یک رکورد جدید ثبت شد.': ['A new record was set.', 'سُجّل رقم قياسي جديد.'],
  'مربی برای این تمرین نظر نوشت.': [
    'The coach commented on this workout.',
    'كتب المدرب تعليقًا على هذا التمرين.',
  ],
  'سه هفته تا مسابقه مانده است.': [
    'The race is three weeks away.',
    'بقيت ثلاثة أسابيع على السباق.',
  ],
  // A workout that came without a name has that of its sport.
  دویدن: ['Run', 'الجري'],
  دوچرخه‌سواری: ['Ride', 'ركوب الدراجات'],
  شنا: ['Swim', 'السباحة'],
  'تمرین قدرتی': ['Strength', 'تمارين القوة'],
  تمرین: ['Workout', 'تمرين'],
  'درخواست مربیگری': ['Coaching request', 'طلب تدريب'],
} as const satisfies Record<string, readonly [english: string, arabic: string]>;

/** A text that stands above; so that none is said in Persian only. */
export type Said = keyof typeof TEXTS;

/**
 * Persian has no column in the table, because the key is its text; the other two are found by
 * position, English at 0 and Arabic at 1. A further language has to be added in four places: here,
 * in the pattern of `languageOf`, in the tuple that `satisfies` checks, and in the choice of index
 * in `say`. The tuple makes the compiler point out each entry that still lacks a translation, but
 * the pattern and the index are not checked: a language missing from the pattern is simply
 * answered in Persian.
 */
export type Language = 'fa' | 'en' | 'ar';

/** The language that the app names, or else the one it named last for the user. */
export function languageOf(c: Context): Language {
  // The first source that is present decides, even if its language is not one of the three: a
  // header of `de` gives Persian although the user's locale is `en`. The user is there only once
  // `signedIn` has set it, so calls made before signing in, and a refusal by `signedIn` itself, go
  // by the headers alone. `signedIn` also writes the app's header into `user.locale`, which is why
  // a later call without that header still gets the language named last. What the browser accepts
  // counts only when neither of the two says anything.
  const named =
    c.req.header('x-app-locale') ?? c.var.user?.locale ?? c.req.header('accept-language') ?? '';
  // Only the start of the value is read, without weighing the preferences in it:
  // `en-US,en;q=0.9,fa;q=0.8` gives `en`, while `fa-IR,en;q=0.5` does not match and falls back to
  // `fa`. The word boundary keeps longer codes apart, so `arn` is not taken for Arabic. The
  // fallback is an array because a match is one too, with the matched text first, and one
  // destructuring serves both.
  const [language] = /^(en|ar)\b/i.exec(named) ?? ['fa'];
  // The pattern ignores case but `say` compares exactly: an `EN` left as it is would be neither
  // `fa` nor `en` and would be answered in Arabic. The cast holds because the value can only be
  // `en` or `ar` in some case, or the fallback.
  return language.toLowerCase() as Language;
}

/** The text in the language of the app; what is meant for developers stays as it is. */
export function say(c: Context, text: string): string {
  // Worked out anew for each text, from the request at hand, so one message can go to callers of
  // different languages and nobody's choice is remembered here. The parameter is any string rather
  // than a `Said`, which lets the message of a caught error be passed in without first finding out
  // whether it is listed.
  const language = languageOf(c);
  // The table is an ordinary object, so a text such as `constructor` would find something
  // inherited if it were looked up directly; `hasOwn` admits the listed keys alone, and that makes
  // the cast true. The match is exact: a missing full stop or another kind of space leaves the
  // text unknown, and it goes out untranslated without an error.
  const known = Object.hasOwn(TEXTS, text) ? TEXTS[text as Said] : undefined;
  // For 'انجام شد.' the entry is ['Done.', 'تم.']: `en` takes index 0 and gives "Done.", `ar`
  // takes index 1, and `fa` gives back the key. Entries such as `ftp_applied` repeat their key in
  // both columns, so the app receives the same word in all three languages. The entry with
  // `coach_change_confirmation_required` differs: English and Arabic get that word, but Persian
  // gets the sentence, so a client cannot look for the word alone.
  return known && language !== 'fa' ? known[language === 'en' ? 0 : 1] : text;
}
