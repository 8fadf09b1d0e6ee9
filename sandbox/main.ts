/*
 * Starts the sandbox server, then prints its address and accounts to sign in with: the first
 * sample person of each role, one whose registration is unfinished, and a number still to be
 * registered.
 */
import { NEW_MOBILE, samplePeople } from './data/people.ts';
import { port } from './port.ts';
import { startSandbox } from './server.ts';

/**
 * Without this argument the option is left out altogether, rather than passed as undefined.
 */
const webRoot = process.argv[2];
const sandbox = await startSandbox({
  port,
  ...(webRoot && { webRoot }),
  onCode: (mobile, code) => console.log(`SMS to ${mobile}: ${code}`),
});

console.log(`\nXelto sandbox: ${sandbox.url}\n`);
console.log('Sample accounts (mobile, password):');
const show = (name: string, mobile: string, about: string) =>
  console.log(`  ${name.padEnd(11)} ${mobile}  ${about}`);
const people = samplePeople();
for (const role of ['athlete', 'coach', 'admin']) {
  const person = people.find((each) => each.role === role);
  if (person) show(role, person.mobile, person.password);
}
const unfinished = people.find((each) => !each.is_register_completed);
if (unfinished)
  show('unfinished', unfinished.mobile, `${unfinished.password} (has no profile yet)`);
show('new', NEW_MOBILE, '(has to register)\n');
