import type { Fail } from './system.ts';
import { isText, titleOf, type View } from './views.ts';

/** What Android's views take by a cast: anything else ends the app. */
const CASTS: Record<string, string> = {
  ...{ testID: 'string', nativeID: 'string', accessibilityLabel: 'string', placeholder: 'string' },
  ...{ opacity: 'number', zIndex: 'number', elevation: 'number', borderWidth: 'number' },
  ...{ fontFamily: 'string', fontSize: 'number', lineHeight: 'number', letterSpacing: 'number' },
  ...{ numberOfLines: 'number', maxLength: 'number', scrollEnabled: 'boolean' },
  ...{ editable: 'boolean', multiline: 'boolean', secureTextEntry: 'boolean' },
};

/** Fails where a phone would end the app over this view. */
export function judge(view: View, parent: View | undefined, fail: Fail): void {
  if (isText(view) && parent && !/Text/.test(parent.name)) {
    fail(`The text "${view.props.text}" stands in ${parent.name}, outside any text view`);
  }
  // It has properties of its own under these names.
  if (view.name === 'RNSScreenStackHeaderConfig') return;
  for (const [name, value] of Object.entries(view.props)) {
    const type = CASTS[name];
    if (!type || value === undefined || value === null) continue;
    if (typeof value !== type || Number.isNaN(value)) {
      fail(`${name} of ${view.name} ${titleOf(view)} is ${typeof value} ${value}`);
    }
  }
}
