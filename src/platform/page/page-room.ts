import { focusedField } from '../focused-field.web';
import { realKeyboard } from '../real-keyboard.web';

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
  let { height } = seen;
  seen.addEventListener('resize', () => {
    fit();
    const isLower = seen.height < height && seen.scale === 1;
    height = seen.height;
    // What is laid out anew for the lower room may cover the field that is written in, and no browser looks after it again.
    if (isLower && !realKeyboard.isUsed()) requestAnimationFrame(() => focusedField.get()?.scrollIntoView({ block: 'nearest' }));
  });
  seen.addEventListener('scroll', fit);
};
