import { formatClockTime, formatMonthDay } from '#page/ui/format/index.ts';

/** 09:05 for today, 12月21日 for other days. The database writes UTC without saying so. */
export function conversationTime(createdAt: string | null | undefined): string {
  const time = new Date((createdAt ?? '').replace(' ', 'T').replace(/\d$/, '$&Z'));
  if (Number.isNaN(time.getTime())) return '';
  return (time.toDateString() === new Date().toDateString() ? formatClockTime : formatMonthDay)(
    time,
  );
}
