/** The user's own taxpayer type. Questions about a type, and other companies' types, say nothing about it. */

const SELF =
  '(?:现在|目前|因为|由于)?(?:[我咱]们?的?(?:公司|单位|企业|厂|店)?|我[司方]|本(?:公司|单位)|公司)';
const VERB = '(?:现在|目前|今年|已经?|一直|[也还刚])*(?:是|属于|作?为|[转升变改][为成]了?)';
const TYPE = '(?:一?[家个])?(?:增值税)?(小规模(?:纳税人|企业|公司|$)|一般纳税人)';

/** 我们是小规模纳税人要交什么税, but not …吗, …还是一般纳税人 or …的供应商. */
const STATED = new RegExp(`^${SELF}(?:${VERB})?${TYPE}(?![吗么或]|还是|的.)`);
/** 我们公司是某某科技，小规模纳税人: the subject is that of the clause before. */
const CONTINUED = new RegExp(`^(?:${VERB})?${TYPE}$`);
const ABOUT_SELF = new RegExp(`^${SELF}(?:不?是|叫|名[称字]|位于|属于|做)`);

export function ownTaxpayerType(message: string): string | undefined {
  const clauses = message.split(/[\s,，。;；!！]+/);
  const types = clauses.flatMap((clause, at) => {
    const continues = ABOUT_SELF.test(clauses[at - 1] ?? '');
    return (STATED.exec(clause) ?? (continues ? CONTINUED.exec(clause) : null))?.[1] ?? [];
  });
  return types.some((type) => type.startsWith('小规模')) ? '小规模纳税人' : types[0];
}
