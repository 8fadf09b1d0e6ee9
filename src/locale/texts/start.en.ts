import common from './common/en.json';
import shell from './shell/en.json';
import signup from './signup/en.json';

export default [common, shell, signup];
