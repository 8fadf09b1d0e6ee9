// What the bundler makes of an imported file: an address in browsers, a number on phones.
declare module '*.otf' {
  const font: string | number;
  export default font;
}
declare module '*.ttf' {
  const font: string | number;
  export default font;
}
declare module '*.woff2' {
  const font: string;
  export default font;
}
declare module '*.webp' {
  const picture: import('react-native').ImageSourcePropType;
  export default picture;
}
declare module '*.png' {
  const picture: import('react-native').ImageSourcePropType;
  export default picture;
}
declare module '*.jpg' {
  const picture: import('react-native').ImageSourcePropType;
  export default picture;
}
