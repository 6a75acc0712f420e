import { FileProblem } from '@/foundation/file-kinds/limits';

import { filledColumns, readComponents, unescapeValue, type Component } from './content-lines';
import type { SheetsContent } from './contents';
import { readInTime } from './read-in-time';

const lineOf = ({ lines }: Component, name: string) => lines.find((line) => line.name === name);

const wordsOf = (component: Component, name: string) => unescapeValue(lineOf(component, name)?.value ?? '').trim();

const MOMENT = /^(\d{4})(\d\d)(\d\d)(?:T(\d\d)(\d\d)(?:\d\d)?(Z)?)?/;

/** As the file has it, in the time zone that it names. */
function momentOf(component: Component, name: string): string {
  const line = lineOf(component, name);
  const value = line?.value.trim() ?? '';
  const [, year, month, day, hour, minute, isUniversal] = MOMENT.exec(value) ?? [];
  if (!year) return value;
  const date = `${year}-${month}-${day}`;
  if (!hour) return date;
  const zone = line?.parameters.get('TZID');
  return `${date} ${hour}:${minute}${isUniversal ? ' UTC' : zone ? ` (${zone})` : ''}`;
}

function organizerOf(component: Component): string {
  const line = lineOf(component, 'ORGANIZER');
  return line?.parameters.get('CN') || (line?.value.replace(/^mailto:/i, '') ?? '');
}

const EVENT = ['Event', 'Starts', 'Ends', 'Location', 'Organizer', 'Notes'];

const eventRow = (event: Component) => [
  wordsOf(event, 'SUMMARY'),
  momentOf(event, 'DTSTART'),
  momentOf(event, 'DTEND'),
  wordsOf(event, 'LOCATION'),
  organizerOf(event),
  wordsOf(event, 'DESCRIPTION'),
];

const TASK = ['Task', 'Due', 'Status', 'Notes'];

const taskRow = (task: Component) => [
  wordsOf(task, 'SUMMARY'),
  momentOf(task, 'DUE'),
  wordsOf(task, 'STATUS').toLowerCase().replaceAll('-', ' '),
  wordsOf(task, 'DESCRIPTION'),
];

const PROPERTIES = ['SUMMARY', 'DTSTART', 'DTEND', 'DUE', 'STATUS', 'LOCATION', 'ORGANIZER', 'DESCRIPTION'];

function* calendarSheets(text: string): Generator<void, SheetsContent> {
  if (!/BEGIN:VCALENDAR/i.test(text)) throw new FileProblem('damaged', 'Not a calendar.');
  const components = yield* readComponents(text, ['VEVENT', 'VTODO'], PROPERTIES);
  if (components.length === 0) throw new FileProblem('empty');
  const events = components.filter(({ kind }) => kind === 'VEVENT').map(eventRow);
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
