const clock = new Intl.DateTimeFormat('zh-CN', {
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
});
const day = new Intl.DateTimeFormat('zh-CN', { month: 'short', day: 'numeric' });

/** 09:05 for today, 12月21日 for other days. The database writes UTC without saying so. */
export function conversationTime(createdAt: string | null | undefined): string {
  const time = new Date((createdAt ?? '').replace(' ', 'T').replace(/\d$/, '$&Z'));
  if (Number.isNaN(time.getTime())) return '';
  return (time.toDateString() === new Date().toDateString() ? clock : day).format(time);
}
