/** A window without frame and task bar entry that can stay above all others. */
export interface Floating {
  show: () => void;
  hide: () => void;
  setOnTop: (on: boolean) => void;
  /** Lets go of the window; it stays as it is. */
  release: () => void;
}

export interface FloatingLook {
  /** Height of the title bar where the browser draws it itself, in the display's own pixels: it is cut off. */
  titleBar?: number;
}
