import type { CompanionConf } from '@/apis/records/tickets'
import type { Person } from '@/components/form/person/usePerson'
import { cleanResidentIdentity } from '@/components/form/text'
import { readTime } from '@/utils/dates'

/** Name and identity number, as the sign-ups of classes take them. */

const ID_LENGTH = 18
export const LEGAL_PERSON = {
  name: { label: '姓名', placeholder: '请输入姓名' },
  identity: { label: '身份证号', max: ID_LENGTH, clean: cleanResidentIdentity, placeholder: '请输入您的身份证号' },
}
export const MISMATCH = '*身份证号与姓名不匹配，请重新填写'

export const isFilledIn = ({ fields: { name, identity } }: Pick<Person<'name' | 'identity'>, 'fields'>) =>
  Boolean(name.value) && (identity.locked || identity.value.length === ID_LENGTH)

/** For the moment of sending: the name is checked once more, as it may never have been left. */
export const hasFault = (person: Pick<Person<'name' | 'identity'>, 'fields' | 'checkField'>) =>
  !person.checkField('name') || Boolean(person.fields.identity.tip)

/** A child's age counts by the year alone. Empty where it fits, or where the class sets no bound. */
export function ageTip(idCard: string, { startAge, endAge }: CompanionConf, now: number): string {
  const age = readTime(now).getFullYear() - Number(idCard.slice(6, 10))
  const bounds = [startAge, endAge].filter((bound): bound is number => Number.isInteger(bound))
  if (bounds.length === 2) return age >= bounds[0] && age <= bounds[1] ? '' : `孩子年龄为${startAge}-${endAge}岁`
  return !bounds.length || bounds[0] === age ? '' : `孩子年龄为${bounds[0]}岁`
}
