/** The colours that charts tell their series apart by; an L is the lighter partner. */
export const BLUE = '#4A7BE5';
export const BLUEL = '#5BA3F5';
export const PINK = '#DF2063';
export const PINKL = '#EA4782';
export const GREEN = '#1FAE63';
export const GREENL = '#3CC67D';
export const CYAN = '#29D4C6';
export const GOLD = '#F5B740';
export const EMBER = '#FF6B3D';
export const VIOLET = '#8E7BF0';
