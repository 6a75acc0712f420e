/*
 * Turns an icon name into a pair of an SF Symbol and a Tabler icon to fall back on. The names are
 * keys of their own and need not match either icon: 'chef' gives 'fork.knife', and 'rocket' gives
 * the bolt in both sets. The lookup is exact, so 'Book' with a capital misses the map and gets the
 * same pair as 'sparkles'.
 */
import IconBolt from '@tabler/icons-react-native/IconBolt';
import IconBook from '@tabler/icons-react-native/IconBook';
import IconBriefcase from '@tabler/icons-react-native/IconBriefcase';
import IconBulb from '@tabler/icons-react-native/IconBulb';
import IconCalendar from '@tabler/icons-react-native/IconCalendar';
import IconCamera from '@tabler/icons-react-native/IconCamera';
import IconChartBar from '@tabler/icons-react-native/IconChartBar';
import IconChefHat from '@tabler/icons-react-native/IconChefHat';
import IconCode from '@tabler/icons-react-native/IconCode';
import IconHeart from '@tabler/icons-react-native/IconHeart';
import IconMail from '@tabler/icons-react-native/IconMail';
import IconMap from '@tabler/icons-react-native/IconMap';
import IconMusic from '@tabler/icons-react-native/IconMusic';
import IconPalette from '@tabler/icons-react-native/IconPalette';
import IconPlane from '@tabler/icons-react-native/IconPlane';
import IconSparkles from '@tabler/icons-react-native/IconSparkles';
import IconTool from '@tabler/icons-react-native/IconTool';
import IconWorld from '@tabler/icons-react-native/IconWorld';

import type { IconPair } from '@/foundation/icon';

/**
 * Has to stand above the map, which reads it while the module loads. The 'sparkles' entry, an
 * unknown name and a row still pending share this one object, so a change here shows in all three.
 */
export const PENDING_GLYPH: IconPair = { sf: 'sparkles', fallback: IconSparkles };

/** By the names that the backend gives to suggestions. */
const GLYPHS = new Map<string, IconPair>([
  ['book', { sf: 'book', fallback: IconBook }],
  ['briefcase', { sf: 'briefcase', fallback: IconBriefcase }],
  ['bulb', { sf: 'lightbulb', fallback: IconBulb }],
  ['calendar', { sf: 'calendar', fallback: IconCalendar }],
  ['camera', { sf: 'camera', fallback: IconCamera }],
  ['chart', { sf: 'chart.bar', fallback: IconChartBar }],
  ['chef', { sf: 'fork.knife', fallback: IconChefHat }],
  ['code', { sf: 'chevron.left.forwardslash.chevron.right', fallback: IconCode }],
  ['heart', { sf: 'heart', fallback: IconHeart }],
  ['mail', { sf: 'envelope', fallback: IconMail }],
  ['map', { sf: 'map', fallback: IconMap }],
  ['music', { sf: 'music.note', fallback: IconMusic }],
  ['palette', { sf: 'paintpalette', fallback: IconPalette }],
  ['plane', { sf: 'airplane', fallback: IconPlane }],
  ['rocket', { sf: 'bolt', fallback: IconBolt }],
  ['sparkles', PENDING_GLYPH],
  ['tool', { sf: 'wrench.and.screwdriver', fallback: IconTool }],
  ['world', { sf: 'globe', fallback: IconWorld }],
]);

/**
 * The names in the order of the entries above, since a Map keeps insertion order. It is an array
 * copied once at load, so an entry set on the map afterwards would be found by the lookup but be
 * absent here.
 */
export const SUGGESTION_ICONS = [...GLYPHS.keys()];

/** A name that this app does not know yet gets the sparkles. */
export const suggestionGlyph = (icon: string): IconPair => GLYPHS.get(icon) ?? PENDING_GLYPH;
