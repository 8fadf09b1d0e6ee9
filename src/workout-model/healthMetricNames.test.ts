import { expect, test } from 'vitest';
import { presentHealthMetricName } from './healthMetricNames';

test.each([
  ['Body_Fat-Percentage', 'fa', 'درصد چربی بدن'],
  ['Body_Fat-Percentage', 'en', 'Body_Fat-Percentage'],
  [' BMI ', 'fa-IR', 'شاخص توده بدنی'],
  [' BMI ', 'ar', 'BMI'],
  ['time  in   REM sleep', 'fa', 'مدت خواب با حرکات سریع چشم'],
  ['Right Thigh', 'fa', 'Right Thigh'],
  ['constructor', 'fa', 'constructor'],
  [' ', 'fa', 'متریک'],
  [undefined, 'ar', 'Metric'],
])('%j in %s is %s', (name, locale, shown) => {
  expect(presentHealthMetricName(name, locale)).toBe(shown);
});
