export { default as signup } from './signup/fa.json';
