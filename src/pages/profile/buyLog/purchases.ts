import { BOUGHT, type CourseBuyLogEntry } from '@/apis/records/wallet'
import { openContent, type Numbering } from '@/services/content'

const KINDS: Numbering = {
  [BOUGHT.COLUMN]: 'column',
  [BOUGHT.COURSE]: 'course',
  [BOUGHT.VIP_COLUMN]: 'column',
  [BOUGHT.TEAM_COURSE]: 'teamCourse',
  [BOUGHT.TEACHER_COLUMN]: 'teacherColumn',
}

export function openBought({ type, id, writerId }: CourseBuyLogEntry) {
  const kind = KINDS[Number(type)]
  return openContent(kind, id, kind === 'teacherColumn' ? { teacherId: writerId } : {})
}

/** What cost nothing still shows its price in yuan. */
export function paidFor({ integral, price = '0' }: CourseBuyLogEntry) {
  const beans = Number(integral) ? integral : undefined
  return { beans, yuan: Number(price) || !beans ? `¥ ${price}` : undefined }
}
