/*
 * Works out the colours, font and sizes that a diagram is drawn with, once for each scheme, and
 * keeps them. Shades between the ink and the ground of the palette come first, then the chart
 * colours in full and softened. Small helpers spread each of these over a list of the engine's
 * names. The id made from scheme and edition goes along with each drawing as its look id.
 */
import { chartHues } from '@/charts/chart-colors';
import { mixColors, palettes, type Scheme } from '@/foundation/theme/palettes';

const DIAGRAM_FONT = '-apple-system, BlinkMacSystemFont, system-ui, sans-serif';

/**
 * Nearly all are strings; darkMode is the boolean, and xyChart the nested record.
 */
type Variable = string | boolean | Readonly<Record<string, string>>;

/** What a diagram is drawn with. */
export interface DiagramLook {
  id: string;
  dark: boolean;
  /** What it stands on. */
  ground: string;
  /** The engine's own names for colours, the font and sizes. */
  variables: Readonly<Record<string, Variable>>;
}

/** To be raised when the looks change, as drawings are kept by it. */
const EDITION = 3;

/**
 * Callers get the same object for a scheme each time, so it must not be changed by them.
 */
const looks = new Map<Scheme, DiagramLook>();

/** It follows the scheme alone: an accent or a wallpaper would make every drawing anew. */
export function diagramLook(scheme: Scheme): DiagramLook {
  let look = looks.get(scheme);
  if (!look) looks.set(scheme, (look = makeLook(scheme)));
  return look;
}

/**
 * The helpers and name lists it reads are constants further down, so no look may be made while
 * this module is still loading: reading them too early would throw.
 */
function makeLook(scheme: Scheme): DiagramLook {
  const dark = scheme === 'dark';
  const { surface: ground, foreground: ink } = palettes[scheme];
  // The first number counts in the light scheme and the second in the dark one, so each shade has
  // to be tuned for both.
  const shade = (light: number, night: number) => mixColors(ink, ground, dark ? night : light);
  const node = shade(0.05, 0.08);
  const strong = shade(0.09, 0.14);
  const faint = shade(0.025, 0.04);
  const border = shade(0.26, 0.3);
  const softBorder = shade(0.13, 0.16);
  const line = shade(0.55, 0.55);
  const series = chartHues(scheme).series.map((color) => color.toLowerCase());
  const soft = series.map((color) => mixColors(color, ground, dark ? 0.34 : 0.26));
  // For words that lie on a chart colour in full strength, such as those on the slices of a pie.
  // The dark scheme takes the ground for them instead of the ink.
  const onSeries = dark ? ground : ink;

  // Everything lies flat under the engine's names except xyChart, which has a record of its own
  // and takes its palette as one string with commas.
  const variables = {
    ...all(ground, GROUND),
    ...all(ink, [...INK, ...numbered('cScaleLabel', 0), ...numbered('gitInv', 0)]),
    ...all(node, ['primaryColor', 'mainBkg', 'sectionBkgColor2', 'tagLabelBackground', 'quadrant1Fill', 'quadrant3Fill']),
    ...all(strong, STRONG),
    ...all(faint, FAINT),
    ...all(border, BORDER),
    ...all(softBorder, SOFT_BORDER),
    ...all(line, ['lineColor', 'arrowheadColor', 'signalColor', 'vertLineColor']),
    ...each(series, [numbered('pie', 1), numbered('cScalePeer', 0), numbered('git', 0)]),
    ...each(soft, [numbered('cScale', 0), numbered('fillType', 0)]),
    ...all(onSeries, ['pieSectionTextColor', ...numbered('gitBranchLabel', 0)]),
    ...all(series[0]!, ['taskBorderColor', 'quadrantPointFill']),
    activeTaskBorderColor: series[3]!,
    ...all(series[7]!, ['critBorderColor', 'todayLineColor']),
    taskBkgColor: soft[0]!,
    activeTaskBkgColor: soft[3]!,
    critBkgColor: soft[7]!,
    darkMode: dark,
    fontFamily: DIAGRAM_FONT,
    fontSize: '14px',
    pieOpacity: '1',
    pieStrokeWidth: '2px',
    pieOuterStrokeWidth: '0px',
    pieSectionTextSize: '13px',
    pieTitleTextSize: '16px',
    pieLegendTextSize: '13px',
    xyChart: {
      backgroundColor: ground,
      ...all(ink, ['titleColor', 'dataLabelColor', ...axes('TitleColor'), ...axes('LabelColor')]),
      ...all(border, [...axes('TickColor'), ...axes('LineColor')]),
      plotColorPalette: series.join(','),
    },
  };
  // For the dark scheme and edition 3 this is "dark-3". The page draws again when the id changes,
  // not when the variables do, so a change of colours alone would go unnoticed.
  return { id: `${scheme}-${EDITION}`, dark, ground, variables };
}

const all = (value: string, names: readonly string[]) => Object.fromEntries(names.map((name) => [name, value]));

/**
 * Pairs by position within each list: "pie1" and "git0" both get the first colour, "pie8" and
 * "git7" the eighth. The lists have eight names, so at least eight values must be given; with
 * fewer, the last names would be undefined without any complaint from the types.
 */
const each = (values: readonly string[], lists: readonly string[][]) =>
  Object.fromEntries(lists.flatMap((names) => names.map((name, i) => [name, values[i]!])));

/**
 * Eight names in a row, as the engine counts some from 1 and others from 0: ("pie", 1) gives pie1
 * to pie8, ("git", 0) gives git0 to git7.
 */
const numbered = (name: string, first: number) => Array.from({ length: 8 }, (_, i) => `${name}${first + i}`);

const axes = (part: string) => [`xAxis${part}`, `yAxis${part}`];

const GROUND = [
  'background',
  'edgeLabelBackground',
  'sequenceNumberColor',
  'rowOdd',
  'compositeBackground',
  'altSectionBkgColor',
  'pieStrokeColor',
  'pieOuterStrokeColor',
];
const INK = [
  'primaryTextColor',
  'secondaryTextColor',
  'tertiaryTextColor',
  'textColor',
  'titleColor',
  'noteTextColor',
  'signalTextColor',
  'errorTextColor',
  'taskTextColor',
  'taskTextDarkColor',
  'taskTextLightColor',
  'taskTextOutsideColor',
  'taskTextClickableColor',
  'pieTitleTextColor',
  'pieLegendTextColor',
  'scaleLabelColor',
  'commitLabelColor',
  'tagLabelColor',
  'quadrantPointTextFill',
];
const STRONG = [
  'secondaryColor',
  'noteBkgColor',
  'activationBkgColor',
  'errorBkgColor',
  'excludeBkgColor',
  'doneTaskBkgColor',
  'commitLabelBackground',
];
const FAINT = [
  'tertiaryColor',
  'clusterBkg',
  'rowEven',
  'altBackground',
  'sectionBkgColor',
  'quadrant2Fill',
  'quadrant4Fill',
];
const BORDER = [
  'primaryBorderColor',
  'secondaryBorderColor',
  'nodeBorder',
  'activationBorderColor',
  'doneTaskBorderColor',
  'tagLabelBorder',
  'quadrantExternalBorderStrokeFill',
];
const SOFT_BORDER = [
  'tertiaryBorderColor',
  'clusterBorder',
  'noteBorderColor',
  'actorLineColor',
  'gridColor',
  'quadrantInternalBorderStrokeFill',
];
