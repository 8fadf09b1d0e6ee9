export { default as signup } from './signup/en.json';
