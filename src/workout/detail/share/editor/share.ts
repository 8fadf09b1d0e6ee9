/*
 * Reads the payload that the app left in a global, and sets up texts and language as soon as it is
 * imported.
 */
import { addTexts } from '#/locale/texts';
import { isRtlLocale, setRuntimeLocale } from '#/locale/translate';
import type { SharePayload } from '../page/payload';

declare global {
  var __XELTO_SHARE__: SharePayload;
  interface Window {
    ReactNativeWebView: { postMessage(text: string): void };
  }
}

/** What the app handed over with the page. */
export const share = globalThis.__XELTO_SHARE__;

addTexts(share.locale, [share.strings]);
setRuntimeLocale(share.locale);

/**
 * Worked out after the locale is set, because isRtlLocale is given none.
 */
export const rtl = isRtlLocale();

export const tellApp = (message: { type: string; [field: string]: unknown }): void =>
  window.ReactNativeWebView.postMessage(JSON.stringify(message));
