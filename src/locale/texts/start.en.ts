export { default as common } from './common/en.json';
export { default as shell } from './shell/en.json';
export { default as signup } from './signup/en.json';
