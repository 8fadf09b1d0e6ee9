import common from './common/fa.json';
import shell from './shell/fa.json';
import signup from './signup/fa.json';

export default [common, shell, signup];
