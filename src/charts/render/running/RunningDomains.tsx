/*
 * Puts a summary of a runner's domains into lines of text. It takes the same shape from the record
 * itself or from its world benchmark, and gaps in it become placeholders.
 */
import { Copy } from '#/design/feature/Copy';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { type DomainSummary, oneDecimal, profileWord } from './profile';

const domainLabel = (domain: string | null | undefined): string => profileWord('domains', domain);

/** What kind of runner it is: the scores from short to long, the strength and the opportunity. */
export function RunningDomains({ summary }: { summary: DomainSummary }) {
  const { domain_scores, domain_coverage, strength, opportunity, phenotype } = summary;
  // The entries keep the order in which they arrive. No scores, or an empty list in their place,
  // give no lines.
  const scores = Object.entries(domain_scores ?? {}).map(([domain, score]) => {
    // Coverage arrives as a fraction: 0.756 is shown as 76, and a missing one as 0.
    const value = Math.round((serverNumber(domain_coverage?.[domain]) ?? 0) * 100);
    const coverage = t('charts.runningProfile.domainCoverage', { value });
    return `${domainLabel(domain)}: ${oneDecimal(score)} · ${coverage}`;
  });
  return (
    <>
      {scores.map((line) => (
        <Copy key={line}>{line}</Copy>
      ))}
      <Copy>
        {t('charts.runningProfile.insight', {
          strength: domainLabel(strength),
          opportunity: domainLabel(opportunity),
        })}
      </Copy>
      {phenotype && <Copy>{profileWord('phenotypes', phenotype)}</Copy>}
    </>
  );
}
