export { default as common } from './common/fa.json';
export { default as shell } from './shell/fa.json';
