import { useLocale } from '#/locale/useLocale';

/** Questions to begin with; a press writes one into the field, to be changed and sent. */
export const assistantStarters = {
  fa: {
    context: 'ورزشکار و بازهٔ تحلیل',
    items: [
      {
        label: 'روند آمادگی',
        prompt:
          'روند CTL، ATL و TSB ورزشکار انتخاب‌شده را در بازهٔ انتخابی روی نمودار نشان بده و تغییرات مهم را توضیح بده.',
      },
      {
        label: 'مقایسهٔ ورزشکاران',
        prompt:
          'ورزشکاران من را بر اساس مجموع زمان تمرین انجام‌شده در بازهٔ انتخابی با نمودار میله‌ای مقایسه کن و پوشش داده‌ها را بگو.',
      },
      {
        label: 'بررسی آخرین تمرین',
        prompt:
          'آخرین تمرین انجام‌شدهٔ ورزشکار انتخاب‌شده را تحلیل کن و نمودار توان و ضربان قلب را جداگانه نشان بده.',
      },
      {
        label: 'روند بار تمرین',
        prompt:
          'بار تمرین روزانهٔ ورزشکار انتخاب‌شده را در بازهٔ انتخابی رسم کن و روزهای بدون داده را مشخص کن.',
      },
    ],
  },
  en: {
    context: 'Athletes and analysis period',
    items: [
      {
        label: 'Fitness trend',
        prompt:
          'Chart CTL, ATL and TSB for the selected athlete and period. Explain the main changes.',
      },
      {
        label: 'Compare athletes',
        prompt:
          'Compare my athletes by total completed training time in the selected period using a bar chart. State data coverage.',
      },
      {
        label: 'Latest workout',
        prompt:
          'Analyze the selected athlete’s latest completed workout. Show power and heart rate in separate charts.',
      },
      {
        label: 'Training load',
        prompt: 'Chart daily training load for the selected athlete and period. Mark missing data.',
      },
    ],
  },
  ar: {
    context: 'الرياضيون وفترة التحليل',
    items: [
      {
        label: 'اتجاه اللياقة',
        prompt: 'اعرض CTL وATL وTSB للرياضي والفترة المحددين في رسم واشرح التغيرات المهمة.',
      },
      {
        label: 'مقارنة الرياضيين',
        prompt:
          'قارن رياضيي حسب إجمالي وقت التدريب المنجز في الفترة المحددة برسم أعمدة واذكر تغطية البيانات.',
      },
      {
        label: 'آخر تمرين',
        prompt: 'حلل آخر تمرين منجز للرياضي المحدد واعرض القدرة ومعدل القلب في رسمين منفصلين.',
      },
      {
        label: 'حمل التدريب',
        prompt: 'ارسم حمل التدريب اليومي للرياضي والفترة المحددين ووضح البيانات المفقودة.',
      },
    ],
  },
};

export const assistantVoiceCopy = {
  fa: {
    speak: 'سؤالت را بگو',
    hint: 'با صدایت شروع کن؛ تحلیل را با نمودار و منبع ببین.',
    record: 'شروع ضبط سؤال',
    stop: 'پایان ضبط',
    cancel: 'لغو',
    requesting: 'در انتظار دسترسی میکروفون…',
    recording: 'در حال ضبط',
    transcribing: 'تبدیل صدا به متن…',
    error: 'ضبط یا تبدیل صدا انجام نشد. دسترسی میکروفون را بررسی کن یا سؤال را بنویس.',
    unsupported: 'ضبط صدا در این محیط در دسترس نیست؛ می‌توانی سؤال را بنویسی.',
    autoSend: 'پس از توقف، سؤال خودکار ارسال می‌شود · حداکثر ۶۰ ثانیه',
    type: 'نوشتن سؤال',
    checking: 'در حال بررسی داده‌ها و ابزارهای مرتبط…',
    evidence: 'منابع و مراحل بررسی',
    tools: 'ابزارهای دستیار',
    toolsHint: 'ابزارهای در دسترس این حساب؛ دستیار ابزار مناسب هر سؤال را انتخاب می‌کند.',
  },
  en: {
    speak: 'Ask out loud',
    hint: 'Start with your voice. Explore answers with charts and sources.',
    record: 'Record a question',
    stop: 'Finish recording',
    cancel: 'Cancel',
    requesting: 'Waiting for microphone access…',
    recording: 'Recording',
    transcribing: 'Transcribing…',
    error: 'Recording or transcription failed. Check microphone access or type your question.',
    unsupported: 'Recording is unavailable here. You can type your question.',
    autoSend: 'Sends automatically when you stop · up to 60 seconds',
    type: 'Type a question',
    checking: 'Checking data with relevant tools…',
    evidence: 'Sources and research steps',
    tools: 'Assistant tools',
    toolsHint:
      'Tools available to this account. The assistant selects the right tools for your question.',
  },
  ar: {
    speak: 'اطرح سؤالك بصوتك',
    hint: 'ابدأ بصوتك واستكشف الإجابات بالرسوم والمصادر.',
    record: 'تسجيل سؤال',
    stop: 'إنهاء التسجيل',
    cancel: 'إلغاء',
    requesting: 'بانتظار إذن الميكروفون…',
    recording: 'جارٍ التسجيل',
    transcribing: 'تحويل الصوت إلى نص…',
    error: 'تعذر التسجيل أو النسخ. تحقق من الميكروفون أو اكتب سؤالك.',
    unsupported: 'التسجيل غير متاح هنا؛ يمكنك كتابة السؤال.',
    autoSend: 'يُرسل تلقائيًا عند التوقف · حتى ٦٠ ثانية',
    type: 'كتابة سؤال',
    checking: 'فحص البيانات بالأدوات المناسبة…',
    evidence: 'المصادر وخطوات البحث',
    tools: 'أدوات المساعد',
    toolsHint: 'الأدوات المتاحة لهذا الحساب؛ يختار المساعد الأنسب للسؤال.',
  },
};

export const useVoiceCopy = () => assistantVoiceCopy[useLocale().locale];
