/** A file dropped beside the places that take it would open in a window of the browser. */
export function ignoreStrayFiles(): void {
  for (const step of ['dragover', 'drop'] as const) {
    globalThis.addEventListener(step, (event) => {
      const { dataTransfer, defaultPrevented } = event;
      if (defaultPrevented || !dataTransfer?.types.includes('Files')) return;
      event.preventDefault();
      dataTransfer.dropEffect = 'none';
    });
  }
}
