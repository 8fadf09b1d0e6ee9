import type { FormFile } from './localFile';

/** A file as this platform's multipart body takes it. */
export function appendFile(form: FormData, field: string, file: FormFile): void {
  const part = { uri: file.path, name: file.name, type: file.type };
  form.append(field, part as unknown as Blob);
}
