/** When the program quits, nothing may go on moving the mouse. */
export const stopping = new AbortController();

export const known = {
  /** The command that last answered. */
  pythonPath: 'python',
  /** False until a check or an installation has shown the libraries to be usable. */
  rpaAvailable: false,
};
