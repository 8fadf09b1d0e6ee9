import common from './common/ar.json';
import shell from './shell/ar.json';
import signup from './signup/ar.json';

export default [common, shell, signup];
