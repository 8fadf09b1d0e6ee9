export { default as common } from './common/ar.json';
export { default as shell } from './shell/ar.json';
