/** A file as the source of a picture: the page's policy refuses object addresses there. */
export function dataAddress(file: Blob, failure = 'read failed'): Promise<string> {
  const reader = new FileReader();
  return new Promise((resolve, reject) => {
    reader.addEventListener('load', () => resolve(reader.result as string));
    reader.addEventListener('error', () => reject(new Error(failure)));
    reader.readAsDataURL(file);
  });
}
