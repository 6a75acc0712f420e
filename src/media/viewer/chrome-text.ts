/** Words over a picture. */
export const CHROME_INK = 'rgba(255, 255, 255, 0.78)';
export const CHROME_SCALE = { maxFontSizeMultiplier: 1.4 };
