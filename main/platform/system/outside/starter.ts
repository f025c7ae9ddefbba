const quoted = (part: string): string => `'${part.replaceAll("'", "'\\''")}'`;

/** A script that starts the program with the link it is given: whoever opens links need not get our quoting right. */
export const starter = (command: string[]): string =>
  `#!/bin/sh\nexec ${command.map(quoted).join(' ')} "$@"\n`;
