import { RADIUS } from '../metrics';

/** The measures that the composer's menus and panels share, in points. */

export const ROW_HEIGHT = 50;
/** Above and below the rows of a card, and at the top of a panel's list. */
export const MENU_INSET = 8;
export const MENU_WIDTH = 250;
/** A card that names a computer needs more room. */
export const WIDE_MENU_WIDTH = 296;
/** How far the phone's text size may enlarge texts. */
export const MAX_TEXT_SCALE = 1.3;

/** The height of a glass control at a panel's foot. */
export const CONTROL = 48;
/** From a row of such controls to the panel's sides. */
export const FOOT_EDGE = 16;
export const FOOT_INSET = 12;
/** Between two controls of a row. */
export const FOOT_GAP = 10;
/** The camera's button. */
export const SHUTTER = 68;
/** The bar of the thinking slider. */
export const SLIDER_BAR = 56;
/** On pictures, whatever the theme. */
export const OVER_PICTURE_INK = '#ffffff';

/** A card has the capsule's corners, since it covers it. */
export const CARD_RADIUS = RADIUS;
/** A panel's corners run around the controls that stand in them. */
export const PANEL_RADIUS = CONTROL / 2 + FOOT_INSET;
/** The side of what a card grows from. No card is drawn smaller. */
export const SPECK = 1;

/** Where a row of controls stands, so that rows of any height have one centre line. */
export const footInsets = (height: number) => ({ side: FOOT_EDGE, bottom: FOOT_EDGE + (CONTROL - height) / 2 });

/** What a list leaves free below its last item, to scroll clear of a row of controls. */
export const footClearance = (height: number) => height + FOOT_INSET + footInsets(height).bottom;
