import { expect, test } from 'vitest'
import { getSeedUser } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

/** Several pages show the same facts about a user. Their endpoints have to agree. */

test('all pages show the same credits, lessons, study days and fans, also after the user has studied', async () => {
  const CHAT_LESSON_ID = 801
  const db = new Database()
  const callApi = createApiClient('main', db)
  const { userId } = getSeedUser(db, 'main')

  /** Loads the figures for the profile tab, and checks that the other pages show the same ones. */
  async function loadFigures() {
    const { userinfo } = await callApi('memberIndex')
    const { fanscount } = await callApi('getFansList')
    const figures = {
      credits: Number(userinfo!.totalIntegral),
      lessons: Number(userinfo!.lessCount),
      studyDays: Number(userinfo!.contuinDays),
      fans: Number(fanscount),
    }
    expect(await callApi('learningCircleUserInfo', { searchUserId: userId })).toMatchObject({
      credit: userinfo!.totalIntegral,
      lessCount: userinfo!.lessCount,
      contuinDays: userinfo!.contuinDays,
      numberOfHelpers: fanscount,
    })
    const { totalIntegral, integralList } = await callApi('getIntegralSumGroupBySource')
    // `type` is 0 for credits that the user has lost.
    const signedCredits = integralList!.map(({ type, integral }) => (type ? 1 : -1) * Number(integral))
    expect(totalIntegral).toBe(figures.credits)
    expect(signedCredits.reduce((sum, credits) => sum + credits, 0)).toBe(figures.credits)
    return figures
  }

  const before = await loadFigures()
  await callApi('completeLesson', { pkId: 3001, type: 'audio' })
  await callApi('addCompleteInteractLearning', { learnId: CHAT_LESSON_ID })
  await callApi('addCompleteInteractLearning', { learnId: CHAT_LESSON_ID }) // A repeated lesson doesn't count.
  await createApiClient('newUser', db)('lockFans', { recommendId: userId })
  expect(await loadFigures()).toEqual({
    credits: before.credits + 2,
    lessons: before.lessons + 2,
    studyDays: before.studyDays + 1,
    fans: before.fans + 1,
  })
})

test.each(['main', 'teamLeader', 'customer', 'salesperson', 'teacher'] as const)(
  'the dashboard links to the income in money only if the user "%s" earns money',
  async (user) => {
    const callApi = createApiClient(user)
    const { isIntegral: earnsBeans } = await callApi('growUpIndex')
    const { ifMarket: isSalesperson, isTeamRecommend: isTeamReferrer } = (await callApi('memberIndex')).userinfo!
    expect(!earnsBeans).toBe(Boolean(isSalesperson || isTeamReferrer))
  },
)
