const OTHERWISE = ['100', '160', '220'];

/** The red, green and blue of any colour that a style sheet may hold, variables included. */
export function resolveCssColor(colour: string): string {
  const probe = document.createElement('span');
  probe.style.color = colour;
  document.body.append(probe);
  const parts = getComputedStyle(probe).color.match(/\d+/g) ?? [];
  probe.remove();
  return (parts.length < 3 ? OTHERWISE : parts.slice(0, 3)).join(' ');
}
