import type { LicenseStatus } from '@/apis/records/achievements'
import { books } from '../world/programme/books'
import { attemptsOf, hasPassed } from './exam'
import { pointsOf } from '../world/programme/ledger'
import { periods, type Period } from '../world/programme/periods'
import { awardCertificate, honoursOf, type Diploma } from '../world/circle/honours'
import { members } from '../core/members'
import { chinaTime } from '../core/time'
import { slice, type World } from '../core/world'
import { licencePicture } from '../core/pictures/posters'
import { endOf, studentIn, type Student } from '../world/practice/runs'

/** A licence is one of a member's certificates. Whoever has passed and has the points gets it by itself. */

const FINISHED = 403
/** What the staff have decided against the rule. */
const rulings = slice((world) => {
  const student = (place: number) => studentIn(world, FINISHED, members(world).all[place].userId)!
  return new Map<Student, LicenseStatus>([
    [student(4), 'PENDING'],
    [student(5), 'REVOKED_BY_ADMIN'],
  ])
})

/** What the staff do. */
export function revokeLicence(world: World, student: Student) {
  rulings(world).set(student, 'REVOKED_BY_ADMIN')
  const honours = honoursOf(world, student.userId)
  honours.certificates = honours.certificates.filter((one) => one !== diplomaOf(world, student))
}

export const ISSUER = 'Velmora家庭教育'
const TITLE = 'Zarvic驾照'
const diplomaOf = (world: World, { userId, runId }: Student) =>
  honoursOf(world, userId).certificates.find(({ activityId, title }) => activityId === runId && title === TITLE)

function issue(world: World, { run }: Period, student: Student): Diploma {
  const awarded = endOf(run) < world.now() ? Math.max(endOf(run), attemptsOf(world, student)[0].time) : world.now()
  const [year, month, day] = chinaTime(awarded).split(/[- ]/)
  return awardCertificate(world, student.userId, {
    title: TITLE,
    activity: run.name,
    picture: licencePicture([
      `姓名：${student.name}`,
      `班级：${run.name}`,
      `领证日期：${year}年${month}月${day}日`,
      `发证机关：${ISSUER}`,
    ]),
    awarded,
    claimed: awarded,
    activityId: run.id,
    strategyId: run.strategyId,
    deliveryMode: run.deliveryMode,
  })
}

/** Issues it when it is due. A period's licence is set up on its first day. */
export function licenceOf(
  world: World,
  period: Period,
  student: Student,
): { status: LicenseStatus; diploma?: Diploma } {
  const ruling = rulings(world).get(student)
  if (ruling) return { status: ruling }
  if (period.run.starts > world.now()) return { status: 'NOT_CONFIGURED' }
  const earned = hasPassed(world, student) && pointsOf(books(world).ledger, student) >= period.threshold
  const diploma = diplomaOf(world, student) ?? (earned ? issue(world, period, student) : undefined)
  return { status: diploma ? 'ISSUED' : 'NOT_ELIGIBLE', diploma }
}

/** Puts the licences that a member has earned among their certificates. */
export function issueLicences(world: World, userId: number) {
  for (const period of periods(world)) {
    const student = studentIn(world, period.run.id, userId)
    if (student) licenceOf(world, period, student)
  }
}
