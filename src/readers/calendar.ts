import { FileProblem } from '@/foundation/file-kinds/limits';

import { formatMoment } from './cell-text';
import { filledColumns, readComponents, unescapeValue, type Component } from './content-lines';
import type { SheetsContent } from './contents';
import { readInTime } from './read-in-time';

const lineOf = ({ lines }: Component, name: string) => lines.find((line) => line.name === name);

const wordsOf = (component: Component, name: string) => unescapeValue(lineOf(component, name)?.value ?? '').trim();

const MOMENT = /^(\d{4})(\d\d)(\d\d)(?:T(\d\d)(\d\d)(?:\d\d)?(Z)?)?/;
const MINUTE = 60_000;
const DAY = 1440 * MINUTE;

/** As the file has it, in the time zone that it names. */
interface Moment {
  /** Milliseconds, as if the zone were universal time. */
  at: number;
  isDay: boolean;
  zone: string;
}

function momentIn(value: string, zone?: string): Moment | undefined {
  const [, year, month, day, hour, minute, isUniversal] = MOMENT.exec(value.trim()) ?? [];
  if (!year) return undefined;
  const at = Date.UTC(Number(year), Number(month) - 1, Number(day), Number(hour ?? 0), Number(minute ?? 0));
  return { at, isDay: hour === undefined, zone: isUniversal ? ' UTC' : hour && zone ? ` (${zone})` : '' };
}

const written = ({ at, isDay, zone }: Moment) => formatMoment(at, true, !isDay) + zone;

function momentOf(component: Component, name: string): Moment | undefined {
  const line = lineOf(component, name);
  return line && momentIn(line.value, line.parameters.get('TZID'));
}

/** A date that can't be read stands as it is. */
const dateOf = (component: Component, name: string) => {
  const moment = momentOf(component, name);
  return moment ? written(moment) : (lineOf(component, name)?.value.trim() ?? '');
};

const DURATION = /^\+?P(?:(\d+)W)?(?:(\d+)D)?(?:T(?:(\d+)H)?(?:(\d+)M)?(?:\d+S)?)?$/;

/** What has no end of its own may say how long it takes. Whole days end on the last of them, though files name the next. */
function endOf(component: Component, name: 'DTEND' | 'DUE'): string {
  const start = momentOf(component, 'DTSTART');
  const end = momentOf(component, name);
  if (end?.isDay && name === 'DTEND') return written({ ...end, at: Math.max(end.at - DAY, start?.at ?? 0) });
  const [found, ...counts] = DURATION.exec(lineOf(component, 'DURATION')?.value.trim() ?? '') ?? [];
  if (!found || !start || lineOf(component, name)) return dateOf(component, name);
  const [weeks = 0, days = 0, hours = 0, minutes = 0] = counts.map((count) => Number(count ?? 0));
  const length = (weeks * 7 + days) * DAY + (hours * 60 + minutes) * MINUTE;
  return written({ ...start, at: start.at + (start.isDay ? Math.max(length - DAY, 0) : length) });
}

const UNITS = new Map([
  ['HOURLY', 'hours'],
  ['DAILY', 'days'],
  ['WEEKLY', 'weeks'],
  ['MONTHLY', 'months'],
  ['YEARLY', 'years'],
]);
const DAYS = new Map(Object.entries({ MO: 'Mon', TU: 'Tue', WE: 'Wed', TH: 'Thu', FR: 'Fri', SA: 'Sat', SU: 'Sun' }));
const PLACES = new Map(Object.entries({ '-1': 'last ', '1': 'first ', '2': 'second ', '3': 'third ', '4': 'fourth ', '5': 'fifth ' }));

/** "1MO" is the first Monday of a month. */
const dayName = (day: string) => {
  const place = day.slice(0, -2).replace('+', '');
  return (PLACES.get(place) ?? place) + (DAYS.get(day.slice(-2)) ?? day.slice(-2));
};

const datesOf = ({ lines }: Component, name: string) =>
  lines
    .filter((line) => line.name === name)
    .flatMap(({ value }) => value.split(','))
    .flatMap((value) => momentIn(value) ?? [])
    .map(({ at }) => formatMoment(at, true, false))
    .join(', ');

/** When an event takes place again, in words. */
function repeatsOf(event: Component): string {
  const parts = (lineOf(event, 'RRULE')?.value ?? '').toUpperCase().split(';');
  const rule = new Map(parts.map((part) => [part.slice(0, part.indexOf('=')).trim(), part.slice(part.indexOf('=') + 1).trim()]));
  const unit = rule.get('FREQ') ?? '';
  const interval = Number(rule.get('INTERVAL') ?? 1);
  const days = rule.get('BYDAY')?.split(',').map(dayName).join(', ') ?? (rule.has('BYMONTHDAY') ? `day ${rule.get('BYMONTHDAY')!}` : '');
  const until = momentIn(rule.get('UNTIL') ?? '');
  const [more, except] = ['RDATE', 'EXDATE'].map((name) => datesOf(event, name));
  return [
    interval > 1 ? `every ${interval} ${UNITS.get(unit) ?? unit.toLowerCase()}` : unit.toLowerCase(),
    days && `on ${days}`,
    rule.has('COUNT') && `${rule.get('COUNT')!} times`,
    until && `until ${formatMoment(until.at, true, false)}`,
    more && `also on ${more}`,
    except && `except ${except}`,
  ]
    .filter(Boolean)
    .join(' ');
}

/** Only what isn't as planned is worth a word. */
const stateOf = (event: Component) => wordsOf(event, 'STATUS').toLowerCase().replace('confirmed', '');

function organizerOf(component: Component): string {
  const line = lineOf(component, 'ORGANIZER');
  return line?.parameters.get('CN') || (line?.value.replace(/^mailto:/i, '') ?? '');
}

const EVENT = ['Event', 'Starts', 'Ends', 'Repeats', 'Status', 'Location', 'Organizer', 'Notes'];

const eventRow = (event: Component, isCancelled: boolean) => [
  wordsOf(event, 'SUMMARY'),
  dateOf(event, 'DTSTART'),
  endOf(event, 'DTEND'),
  repeatsOf(event),
  isCancelled ? 'cancelled' : stateOf(event),
  wordsOf(event, 'LOCATION'),
  organizerOf(event),
  wordsOf(event, 'DESCRIPTION'),
];

const TASK = ['Task', 'Due', 'Status', 'Notes'];

const taskRow = (task: Component) => [
  wordsOf(task, 'SUMMARY'),
  endOf(task, 'DUE'),
  wordsOf(task, 'STATUS').toLowerCase().replaceAll('-', ' '),
  wordsOf(task, 'DESCRIPTION'),
];

const PROPERTIES = ['SUMMARY', 'DTSTART', 'DTEND', 'DUE', 'DURATION', 'RRULE', 'RDATE', 'EXDATE', 'STATUS', 'LOCATION', 'ORGANIZER', 'DESCRIPTION'];

function* calendarSheets(text: string): Generator<void, SheetsContent> {
  if (!/BEGIN:VCALENDAR/i.test(text)) throw new FileProblem('damaged', 'Not a calendar.');
  const components = yield* readComponents(text, ['VEVENT', 'VTODO'], PROPERTIES);
  if (components.length === 0) throw new FileProblem('empty');
  // Whoever calls a meeting off sends it once more.
  const isCancelled = /^METHOD:CANCEL\b/im.test(text);
  const events = components.filter(({ kind }) => kind === 'VEVENT').map((event) => eventRow(event, isCancelled));
  const tasks = components.filter(({ kind }) => kind === 'VTODO').map(taskRow);
  return {
    view: 'sheets',
    sheets: [
      ...(events.length > 0 ? [filledColumns('Events', EVENT, events)] : []),
      ...(tasks.length > 0 ? [filledColumns('Tasks', TASK, tasks)] : []),
    ],
  };
}

export const readCalendar = (text: string): Promise<SheetsContent> => readInTime(calendarSheets(text));
