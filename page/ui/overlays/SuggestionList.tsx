import { Emoji } from '../data/Emoji.tsx';

interface Suggestion {
  id: string;
  /** An emoji. */
  sign?: string | undefined;
  label: string;
  note?: string | undefined;
  /** At the end of the line, such as the word that leads here. */
  aside?: string;
}

interface SuggestionListProps {
  title: string;
  items: readonly Suggestion[];
  /** The position of the one that Enter would choose. */
  active: number;
  onActive: (position: number) => void;
  onChoose: (position: number) => void;
}

/** What could be meant while something is typed. The field keeps the focus; its panel handles the keys. */
export function SuggestionList(props: SuggestionListProps) {
  const { title, items, active, onActive, onChoose } = props;
  return (
    <div className="animate-appear rounded-panel border border-line bg-raised p-1 shadow-float">
      <p className="px-2 py-1 text-caption text-muted">{title}</p>
      {/* The focus is elsewhere, so the choice is read aloud from here. */}
      <span role="status" className="sr-only">
        {items[active]?.label}
      </span>
      <div role="listbox" aria-label={title} className="max-h-72 overflow-y-auto">
        {items.map((item, position) => (
          <div
            key={item.id}
            ref={position === active ? (row) => row?.scrollIntoView({ block: 'nearest' }) : null}
            role="option"
            aria-selected={position === active}
            tabIndex={-1}
            onMouseMove={() => position !== active && onActive(position)}
            // The field would lose the focus.
            onMouseDown={(event) => event.preventDefault()}
            onClick={() => onChoose(position)}
            className="flex h-8 cursor-default items-center gap-2 rounded-control px-2 aria-selected:bg-hover"
          >
            {item.sign && <Emoji>{item.sign}</Emoji>}
            <span className="shrink-0">{item.label}</span>
            <span className="min-w-0 flex-1 truncate text-caption text-muted">{item.note}</span>
            <span className="text-caption text-faint">{item.aside}</span>
          </div>
        ))}
      </div>
    </div>
  );
}
