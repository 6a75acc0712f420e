import { focusedField } from '../focused-field.web';

/**
 * Most browsers make the page shorter for their keyboard, as the HTML shell asks them to. iPhones lay it over the page
 * and push that up, so there the app itself becomes as high as what is left to see.
 */
export const keepPageInSight = () => {
  const seen = window.visualViewport;
  const root = document.getElementById('root');
  if (!seen || !root) return;
  const fit = () => {
    // Zooming in shows less of the page, too, and is meant to.
    const isCovered = seen.scale === 1 && seen.height < document.documentElement.clientHeight - 1;
    root.style.height = isCovered ? `${seen.height}px` : '';
    root.style.marginTop = isCovered ? `${seen.offsetTop}px` : '';
  };
  seen.addEventListener('resize', () => {
    fit();
    // Where the app makes itself lower, no browser brings the field into sight that is written in.
    if (root.style.height) focusedField.get()?.scrollIntoView({ block: 'nearest' });
  });
  seen.addEventListener('scroll', fit);
};
