import { authFetch } from '../client.ts';
import type { Schema } from './schema.ts';
import {
  exchange,
  jsonIn,
  readJson,
  type Reader,
  type RequestOptions as Base,
} from './transport.ts';

export { serviceUrl } from './transport.ts';

export interface RequestOptions extends Base {
  /** Without token and device id. */
  anonymous?: boolean;
}

/** A path whose values can't change more than their own place: path`/tasks/${id}`. */
export const path = (texts: TemplateStringsArray, ...values: (string | number)[]): string =>
  String.raw({ raw: texts }, ...values.map(encodeURIComponent));

/**
 * A request as the signed-in user, within a time limit; an expired token is renewed once. Any status
 * but 2xx is thrown as `ServiceError`. For answers that none of the forms below reads.
 */
export const request = <Result>(
  address: string,
  options: RequestOptions,
  read: Reader<Result>,
): Promise<Result> => exchange(address, options, read, options.anonymous ? undefined : authFetch);

/** The answer's JSON in the schema's shape. An answer that is no JSON is a failure. */
export const requestJson = <Value>(
  address: string,
  schema: Schema<Value>,
  options: RequestOptions = {},
): Promise<Value> =>
  request(address, options, async (response) => schema(await readJson(response, options)));

/** For changes whose answer may hold the new record. What it doesn't hold is empty, and has to be loaded. */
export const requestChange = <Value>(
  address: string,
  schema: Schema<Value>,
  options: RequestOptions,
): Promise<Value> =>
  request(address, { isChange: true, ...options }, async (response) =>
    schema(await jsonIn(response, options)),
  );

/** For changes of whose answer nothing is read: it may be anything but a web page. */
export async function requestOk(address: string, options: RequestOptions): Promise<void> {
  await request(address, { isChange: true, ...options }, (response) => jsonIn(response, options));
}

/** The same where only the outcome matters: false for a refusal and for no answer. */
export const requestSucceeds = (address: string, options: RequestOptions): Promise<boolean> =>
  requestOk(address, options).then(
    () => true,
    () => false,
  );

export interface ServiceFile {
  blob: Blob;
  /** As the service suggests it, not yet cleaned for the disk. */
  name: string | undefined;
}

function fileNameIn(disposition: string): string | undefined {
  const encoded = /filename\*=utf-8'[^']*'([^;]+)/i.exec(disposition)?.[1];
  const plain = /filename=(?:"([^"]+)"|([^;"]+))/i.exec(disposition);
  const name = (encoded ?? plain?.[1] ?? plain?.[2])?.trim();
  try {
    return name && decodeURIComponent(name);
  } catch {
    return name;
  }
}

/** The answer's bytes. */
export const requestFile = (address: string, options: RequestOptions = {}): Promise<ServiceFile> =>
  request(address, options, async (response) => {
    // A refusal in a 2xx answer must not be saved as the file.
    if (response.headers.get('content-type')?.includes('json'))
      await jsonIn(response.clone(), options);
    return {
      blob: await response.blob(),
      name: fileNameIn(response.headers.get('content-disposition') ?? ''),
    };
  });

/** The body of an upload. */
export function formData(fields: Record<string, string | Blob>): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  return form;
}
