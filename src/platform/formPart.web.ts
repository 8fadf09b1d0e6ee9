import type { FormFile } from './localFile';

export function appendFile(form: FormData, field: string, file: FormFile): void {
  if (!file.blob) throw new Error('A file without content cannot be sent');
  form.append(field, file.blob, file.name);
}
