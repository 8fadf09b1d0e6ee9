export { default as common } from './common/en.json';
export { default as shell } from './shell/en.json';
