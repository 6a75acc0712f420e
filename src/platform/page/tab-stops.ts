const STOPS = 'a[href], button, input, select, textarea, iframe, [tabindex]';

/** What the Tab key can reach in a part of a browser's page, in its order. */
export const stopsIn = (part: Element) =>
  [...part.querySelectorAll<HTMLElement>(STOPS)].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && !stop.closest('[inert]') && stop.checkVisibility({ visibilityProperty: true }),
  );
