export { default as signup } from './signup/ar.json';
