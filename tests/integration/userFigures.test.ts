/**
 * Several pages show the same facts about a user. Their endpoints have to agree. In the server's field names,
 * "integral" means credits in some responses, and beans in others, and `contuinDays` is the number of study days.
 */

import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

const AUDIO_LESSON_ID = 3001
const CHAT_LESSON_ID = 801

test('all pages show the same credits, lessons, study days and fans, also after the user has studied', async () => {
  const db = new Database()
  const callApi = createApiClient('main', db)
  const { userId } = getSeedUser(db, 'main')

  /** Expects that all pages show the same figures, and returns them. */
  async function expectSameFigures() {
    const profile = (await callApi('memberIndex')).userinfo!
    const { fanscount } = await callApi('getFansList')
    const figures = {
      credits: Number(profile.totalIntegral),
      lessons: Number(profile.lessCount),
      studyDays: Number(profile.contuinDays),
      fans: Number(fanscount),
    }
    expect(await callApi('learningCircleUserInfo', { searchUserId: userId })).toMatchObject({
      credit: profile.totalIntegral,
      lessCount: profile.lessCount,
      contuinDays: profile.contuinDays,
      numberOfHelpers: fanscount,
    })
    const { totalIntegral, integralList } = await callApi('getIntegralSumGroupBySource')
    // `type` is 0 for credits that the user has lost.
    const signedCredits = integralList!.map(({ type, integral }) => (type ? 1 : -1) * Number(integral))
    expect(totalIntegral).toBe(figures.credits)
    expect(signedCredits.reduce((sum, credits) => sum + credits, 0)).toBe(figures.credits)
    return figures
  }

  const before = await expectSameFigures()
  await callApi('completeLesson', { pkId: AUDIO_LESSON_ID, type: 'audio' })
  await callApi('addCompleteInteractLearning', { learnId: CHAT_LESSON_ID })
  await callApi('addCompleteInteractLearning', { learnId: CHAT_LESSON_ID }) // A repeated lesson doesn't count.
  await createApiClient('newUser', db)('lockFans', { recommendId: userId }) // The new user becomes a fan.
  expect(await expectSameFigures()).toEqual({
    credits: before.credits + 2, // one for each lesson
    lessons: before.lessons + 2,
    studyDays: before.studyDays + 1, // The user hadn't studied that day.
    fans: before.fans + 1,
  })
})

// Salespeople and team referrers earn money. All other users earn beans.
test.each([
  { user: 'main', earnsMoney: true },
  { user: 'salesperson', earnsMoney: true },
  { user: 'teamLeader', earnsMoney: true },
  { user: 'customer', earnsMoney: false },
  { user: 'teacher', earnsMoney: false },
] as const)(
  'the dashboard and the profile agree on whether the user $user earns money or beans',
  async ({ user, earnsMoney }) => {
    const callApi = createApiClient(user)
    const { isIntegral: earnsBeans } = await callApi('growUpIndex')
    expect(earnsBeans).toBe(!earnsMoney)

    const { userinfo } = await callApi('memberIndex')
    const { ifMarket: isSalesperson, isTeamRecommend: isTeamReferrer } = userinfo!
    expect(Boolean(isSalesperson || isTeamReferrer)).toBe(earnsMoney)
  },
)
