import { type FormFile, sentName } from './localFile';

interface Part {
  fieldName: string;
  headers: Record<string, string>;
  uri?: string;
  name?: string;
}
interface PhoneForm {
  getParts(): Part[];
}

/** React Native percent-encodes names of files, and servers keep what they get. Browsers send them as they are. */
function partsWithNames(this: PhoneForm): Part[] {
  const { getParts } = Object.getPrototypeOf(this) as PhoneForm;
  return getParts.call(this).map((part) => {
    if (part.uri === undefined || part.name === undefined) return part;
    const place = `form-data; name="${part.fieldName}"; filename="${sentName(part.name)}"`;
    return { ...part, headers: { ...part.headers, 'content-disposition': place } };
  });
}

/** A file as this platform's multipart body takes it. */
export function appendFile(form: FormData, field: string, file: FormFile): void {
  const part = { uri: file.path, name: file.name, type: file.type };
  form.append(field, part as unknown as Blob);
  Object.assign(form, { getParts: partsWithNames });
}
