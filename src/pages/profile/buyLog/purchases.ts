import { PURCHASE_TYPE, type CourseBuyLogEntry } from '@/apis/records/wallet'
import { openContent, type ContentKindByCode } from '@/services/content'

const CONTENT_KINDS: ContentKindByCode = {
  [PURCHASE_TYPE.COLUMN]: 'column',
  [PURCHASE_TYPE.COURSE]: 'course',
  [PURCHASE_TYPE.VIP_COLUMN]: 'column',
  [PURCHASE_TYPE.TEAM_COURSE]: 'teamCourse',
  [PURCHASE_TYPE.TEACHER_COLUMN]: 'teacherColumn',
}

/** Opens the content that the user has bought. */
export function openContentOfPurchase({ type, id, writerId }: CourseBuyLogEntry) {
  const kind = CONTENT_KINDS[Number(type)]
  return openContent(kind, id, kind === 'teacherColumn' ? { teacherId: writerId } : {})
}

/** Returns what the user has paid. An amount of 0 is `undefined`, but if both are 0, `yuan` is "¥ 0". */
export function getPaidAmounts({ integral, price = '0' }: CourseBuyLogEntry) {
  const beans = Number(integral) ? integral : undefined
  const hasYuanPart = Number(price) !== 0 || !beans
  return { beans, yuan: hasYuanPart ? `¥ ${price}` : undefined }
}
