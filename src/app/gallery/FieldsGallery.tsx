/*
 * Lines up the text fields and selects in their sizes, states and writing directions. Fields with
 * a value and a setter are driven by the state below, while those with just a defaultValue or a
 * placeholder have no state here. The chosen sport is shared between a DSSelect and the Dropdown,
 * which makes two different controls show the same choice. Labels and values mix Persian and
 * English so that both directions are seen side by side.
 */
import { useState } from 'react';
import { InputUnder } from '#/calendar/entries/fields/InputUnder';
import { SelectUnder } from '#/calendar/entries/fields/SelectUnder';
import { Dropdown } from '#/design/controls/Dropdown';
import { DSInput } from '#/design/controls/DSInput';
import { DSSelect } from '#/design/controls/DSSelect';
import { Input } from '#/design/controls/Input';
import { MobileField } from '#/design/controls/MobileField';
import { NumberField } from '#/design/controls/NumberField';
import { XeltoField, XeltoFieldLtr, XeltoFieldRtl } from '#/design/controls/XeltoField';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { Sample } from './Sample';

/**
 * The position in the list becomes the value, so the values run from 0 to 3 and 'دویدن' has 0, a
 * valid choice that a truthiness test would take for none. The fixed value 2 in the large select
 * picks the longest label, which shows how a long one fits.
 */
const sports = ['دویدن', 'Cycling', 'شنا در آب‌های آزاد و استخر 50 متری', 'Triathlon'].map(
  (label, value) => ({ label, value }),
);

/**
 * The ids are numbers, yet one SelectUnder below is given the text "2", to show that form beside
 * the numeric one. Each type carries its name in three languages.
 */
const types = [
  { id: 1, persian_name: 'مسابقه', arabic_name: 'سباق', english_name: 'Race' },
  { id: 2, persian_name: 'اردوی تمرینی', arabic_name: 'معسكر', english_name: 'Training camp' },
];

/**
 * The two Input samples for a mobile number differ by one digit: the first holds 10 of the 11
 * characters that maxLength allows, the second all 11.
 */
export function FieldsGallery() {
  const theme = useXeltoTheme();
  // Persian digits with the Arabic decimal separator, standing for 72.5. A plain Number() call on
  // this text gives NaN.
  const [text, setText] = useState('۷۲٫۵');
  // Starts undefined, so both controls that share it first appear without a choice. Picking
  // 'Cycling' in either sets it to 1.
  const [sport, setSport] = useState<number>();
  // The id of the first type. SelectUnder hands back the whole item, from which the id is taken.
  const [type, setType] = useState(1);
  const [name, setName] = useState('');
  // Holds the text as typed, with its grouping comma, not a number.
  const [distance, setDistance] = useState('1,200');
  // A minus sign before Persian digits, standing for -3.5; the field it feeds is the one marked
  // signed.
  const [climb, setClimb] = useState('-۳٫۵');
  // The start of a number, so that the field is seen partly filled.
  const [mobile, setMobile] = useState('0912');
  // One element used in three places. React elements are plain descriptions, so each place gets an
  // icon of its own.
  const icon = <Icon name="ion/settings-outline" color={theme.textSubtle} />;
  return (
    <>
      <Sample title="DSInput">
        <DSInput
          label="وزن"
          required
          chip="KG"
          keyboardType="decimal-pad"
          value={text}
          onChangeText={setText}
        />
        <DSInput label="Email" placeholder="name@example.com" leading={icon} help="" />
        <DSInput label="رمز عبور" password defaultValue="secret" help="حداقل 8 نویسه" />
        <DSInput label="Name" state="error" defaultValue="x" help="نام کوتاه است" size="lg" />
        <DSInput label="Name" state="success" defaultValue="سارا" trailing={icon} size="sm" />
        <DSInput label="Notes" multiline placeholder="یادداشت تمرین" />
        <DSInput
          label="Disabled"
          editable={false}
          defaultValue="42"
          chip="BPM"
          onChipPress={() => undefined}
        />
      </Sample>
      <Sample title="NumberField, MobileField">
        <NumberField label="مسافت" chip="KM" value={distance} onChangeText={setDistance} />
        <NumberField signed label="Climb" chip="%" value={climb} onChangeText={setClimb} />
        <MobileField value={mobile} onChangeText={setMobile} />
      </Sample>
      <Sample title="DSSelect">
        <DSSelect label="ورزش" options={sports} value={sport} onChange={setSport} />
        <DSSelect label="Sport" required leading={icon} options={sports} value={2} size="lg" />
        <DSSelect disabled options={sports} placeholder="انتخاب کنید" />
      </Sample>
      <Sample title="XeltoField, XeltoFieldLtr, XeltoFieldRtl">
        <XeltoField label="رمز عبور" password help="رمز عبور نادرست است" state="error" />
        <XeltoFieldLtr label="Weight" chip="KG" size="lg" placeholder="72" />
        <XeltoFieldRtl label="وزن" chip="KG" size="sm" placeholder="72" />
      </Sample>
      <Sample title="Input">
        <Input
          placeholder="نظر خود را بنویسید"
          iconName="feather/check"
          onPress={() => undefined}
        />
        <Input placeholder="Mobile" maxLength={11} value="0912123456" />
        <Input placeholder="Mobile" maxLength={11} value="09121234567" />
      </Sample>
      <Sample title="Dropdown, SelectUnder, InputUnder">
        <Dropdown
          search
          data={sports}
          labelField="label"
          valueField="value"
          value={sport}
          onChange={({ value }) => setSport(value)}
          placeholder="نوع تمرین"
          searchPlaceholder="جستجو کنید"
        />
        <SelectUnder
          data={types}
          value={type}
          onChangeItem={({ id }) => setType(id)}
          placeholder="نوع رویداد"
        />
        <SelectUnder Read data={types} value="2" />
        <SelectUnder data={types} placeholder="Type" error="نوع را انتخاب کنید" />
        <InputUnder placeholder="نام رویداد" value={name} onChange={setName} />
        <InputUnder placeholder="Name" error="نام را بنویسید" />
        <InputUnder Read value="ماراتن 42 کیلومتری" />
      </Sample>
    </>
  );
}
