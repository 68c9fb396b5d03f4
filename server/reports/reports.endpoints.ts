import { bookCredits } from '../account/credits'
import { family, refuse, type Call } from '../core/family'
import { slice } from '../core/world'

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

function note(list: Map<number, Set<string>>, { member }: Call, what: string) {
  if (member) list.set(member.userId, (list.get(member.userId) ?? new Set()).add(what))
}

export default family({
  studyDuration: ({ world, fields, member }) => {
    const seconds = Number(fields.duration)
    const { studied } = reports(world)
    if (!(seconds >= 0 && seconds < 86_400)) refuse(1, '学习时长有误')
    if (member) studied.set(member.userId, (studied.get(member.userId) ?? 0) + seconds)
  },

  completeLesson: (call) => {
    const { pkId, type } = call.fields
    if (!pkId || !type) refuse(1, '学习内容不存在')
    const { world, member } = call
    const { finished } = reports(world)
    const lesson = `${type} ${pkId}`
    if (member && !finished.get(member.userId)?.has(lesson))
      bookCredits(world, member.userId, { source: 'lesson', amount: 1, title: '学完一节课' })
    note(finished, call, lesson)
  },

  countCampShare: ({ world, fields }) => {
    const { trainingId } = fields
    const { campShares } = reports(world)
    if (!trainingId) refuse(1, '训练营不存在')
    campShares.set(trainingId, (campShares.get(trainingId) ?? 0) + 1)
  },
})
