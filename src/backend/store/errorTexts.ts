// Kept as data in the slices; screens word their own messages.
export const READ_FAILED_TEXT = 'خطا در دریافت اطلاعات';
export const OFFLINE_TEXT = 'لطفا اتصال به اینترنت را بررسی کنید .';
