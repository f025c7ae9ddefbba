import { Circle, CircleAlert, CircleCheck, ExternalLink } from 'lucide-react';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import type { DataSourceItem } from './checklist.ts';

const marks = {
  ready: { Icon: CircleCheck, colour: 'text-good', word: '已就绪' },
  missing: { Icon: CircleAlert, colour: 'text-warn', word: '未就绪' },
  unchecked: { Icon: Circle, colour: 'text-faint', word: '未检查' },
};

export function SourceRow({ item: { status, label, detail, url } }: { item: DataSourceItem }) {
  const { Icon, colour, word } = marks[status];
  return (
    <li className="flex items-center gap-3 px-4 py-2">
      <Icon role="img" aria-label={word} className={`shrink-0 ${colour}`} />
      <div className="min-w-0 flex-1">
        <p>{label}</p>
        <p className="text-caption text-muted">{detail}</p>
      </div>
      {url && (
        <TextLink alone href={url}>
          <span className="flex items-center gap-1 text-caption">
            查看 <span className="sr-only">{label}</span>
            <ExternalLink aria-hidden className="size-3.5" />
          </span>
        </TextLink>
      )}
    </li>
  );
}
