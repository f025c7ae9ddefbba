interface Choice {
  /** Kinds of files, such as ".pdf,.docx". */
  accept?: string | undefined;
  multiple?: boolean | undefined;
}

/** Opens the system's file dialog; the list is empty when it was cancelled. */
export function chooseFiles({ accept = '', multiple = false }: Choice = {}): Promise<File[]> {
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', accept, multiple });
  return new Promise((resolve) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]));
    input.addEventListener('cancel', () => resolve([]));
    input.click();
  });
}
