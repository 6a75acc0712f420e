/*
 * A reply that searches, reads on and then answers, with the sources listed under each step. The
 * pages are constants, so one that is found by the search and read later is the same object in
 * both lists.
 */
import type { Reply } from '../chat/reply';

const page = (url: string, title: string, author?: string) => ({ url: `https://${url}`, title, author });

const OTTERS = page('en.wikipedia.org/wiki/Sea_otter', 'Sea otter', 'Wikipedia');
const KELP = page('www.montereybayaquarium.org/animals/animals-a-to-z/sea-otter', 'Sea otters in the kelp forest', 'Monterey Bay Aquarium');
const HANDS = page('www.nationalgeographic.com/animals/mammals/facts/sea-otter', 'Why sea otters hold hands');
const SURVEY = page('www.fws.gov/species/sea-otter-enhydra-lutris', 'Sea otter survey', 'U.S. Fish & Wildlife Service');
const FUR = page('www.britannica.com/animal/sea-otter', 'The thickest fur of all', 'Britannica');

/**
 * The number in sources is written by hand and must equal the length of items: 5 for the search, 2
 * for the pages read.
 */
export const sources: Reply = {
  about: 'A reply with a search and with pages that it read, each with its sources',
  title: 'Sea otters',
  parts: [
    { step: { kind: 'search', query: 'why do sea otters hold hands' }, takes: 1600, done: { sources: 5, items: [OTTERS, KELP, HANDS, SURVEY, FUR] } },
    'It has to do with sleep. Let me read on.\n\n',
    { step: { kind: 'fetch' }, takes: 1200, done: { sources: 2, items: [KELP, FUR] } },
    'Sea otters hold hands so that they don’t drift apart while they sleep. Some wrap themselves in kelp instead, which is anchored to the ground. Neither gets cold: no animal has thicker fur, with up to a million hairs on a thumbnail’s breadth.',
  ],
};
