import { bookCredits } from '../account/credits'
import { advanceMedal, honoursOf } from '../circle/honours'
import { family, refuse } from '../core/family'
import { slice, type World } from '../core/world'

/** What the app reports by the way. A guest's report is taken without a word: nobody is sent to the login for it. */

interface Reports {
  /** Seconds of study, by member. */
  studied: Map<number, number>
  /** Items that a member has finished, as `video 12`. */
  finished: Map<number, Set<string>>
  /** How often a camp was shared. */
  campShares: Map<string, number>
}

export const reports = slice<Reports>(() => ({
  studied: new Map(),
  finished: new Map(),
  campShares: new Map(),
}))

const DAY = 86_400_000
const CHINA = 8 * 3_600_000
/** The last day on which each member studied. The seeds' runs of days reach up to yesterday. */
const lastDays = slice(() => new Map<number, number>())

function studyToday(world: World, userId: number) {
  const today = Math.floor((world.now() + CHINA) / DAY)
  const last = lastDays(world).get(userId) ?? today - 1
  if (last === today) return
  if (last < today - 1) honoursOf(world, userId).progress.days = 0
  lastDays(world).set(userId, today)
  advanceMedal(world, userId, 'days')
}

/** A lesson of any kind counts once: for the member's figures, their medal and their credits. */
export function finishLesson(world: World, userId: number, lesson: string) {
  const { finished } = reports(world)
  const own = finished.get(userId) ?? new Set()
  studyToday(world, userId)
  if (own.has(lesson)) return
  finished.set(userId, own.add(lesson))
  advanceMedal(world, userId, 'lessons')
  bookCredits(world, userId, { source: 'lesson', amount: 1, title: '学完一节课' })
}

export default family({
  studyDuration: ({ world, fields, member }) => {
    const seconds = Number(fields.duration)
    const { studied } = reports(world)
    if (!(seconds >= 0 && seconds < 86_400)) refuse(1, '学习时长有误')
    if (!member) return
    studied.set(member.userId, (studied.get(member.userId) ?? 0) + seconds)
    studyToday(world, member.userId)
  },

  completeLesson: ({ world, member, fields: { pkId, type } }) => {
    if (!pkId || !type) refuse(1, '学习内容不存在')
    if (member) finishLesson(world, member.userId, `${type} ${pkId}`)
  },

  countCampShare: ({ world, fields }) => {
    const { trainingId } = fields
    const { campShares } = reports(world)
    if (!trainingId) refuse(1, '训练营不存在')
    campShares.set(trainingId, (campShares.get(trainingId) ?? 0) + 1)
  },
})
