/** What takes the letters that are typed. */
export const FIELDS = 'input, textarea, select, [contenteditable]';

/** What a press or the Enter key acts on. */
export const BUTTONS =
  'button, a[href], summary, [role=button], [role=link], [role=radio], [role=checkbox], [role=switch], [role=tab]';

/** Everything that a press is meant for. The app's own controls can be focused, whatever their role. */
export const CONTROLS = `${FIELDS}, ${BUTTONS}, a, label, [role=slider], [tabindex]`;
