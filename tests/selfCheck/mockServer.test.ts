/*
 * Calls the endpoints of the mock server as different users and checks what they return or why
 * they refuse. All clients of a test share one database, so a check that one user submits can be
 * read back in the same test by another call or another user. The first group submits several
 * checks and follows them through results, comparison, dashboard and lists. The second expects a
 * certain message for each forbidden call, and the third follows a user from an opened link to an
 * invited check.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { CHECK_CATEGORY, CHECK_SOURCE, SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import type { EndpointName } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'
import { FORM_ID, FRIENDS_CHECK_ID, ITEM, LATEST_CHECK_ID, SQUINTING } from './seedData'

/** What the mock server does with self-checks. */

/** This user has no checks yet. */
const NEW_USER = 6
/** A friend of the user `teamLeader`. */
const OTHER_USERS_FRIEND_ID = 604
/** Isn't a fan of the user `main`. */
const STRANGER_ID = 1012
/** A fan of the user `main` who doesn't share any checks. */
const PRIVATE_FAN_ID = 1009

/** The user has come to the check by a card in a post. */
const OTHER_SOURCE = '6'

/**
 * The base of the submissions here, which override single fields of it. A weight of 64 kg at 1.60
 * m gives a BMI of 64 / 2.56 = 25, which a test below expects. `Date.UTC` counts months from 0, so
 * the birthday is in June.
 */
const CHECK = {
  id: FORM_ID.MAIN,
  sex: SELF_CHECK_SEX.FEMALE,
  name: '安然',
  birthday: Date.UTC(1991, 5, 1),
  height: 160,
  weight: 64,
  itemIds: [ITEM.INSOMNIA, ITEM.WAKING_UP],
}

let db: Database
// This hook runs before those inside the groups, which already write to the database. Without a
// new one for each test, checks and fans would pile up and change the expected counts.
beforeEach(() => {
  db = new Database()
})
/**
 * Reads `db` when it is called, so it must be called in a hook or a test. In the body of a
 * `describe`, `db` would still be undefined.
 */
const callAs = (user: SeedUserKey) => createApiClient(user, db)
const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId

describe('a second check', () => {
  let firstCheckId: number
  let secondCheckId: number

  /** Between the two checks, the user checks a friend, and fills in another form. */
  beforeEach(async () => {
    const callApi = callAs(NEW_USER)
    const submitCheck = async (fields: object) =>
      (await callApi('submitSelfCheck', { ...CHECK, ...fields })).selfCheckId!

    // Makes sure that the user starts without a check. Otherwise the first check below might not
    // be the one that the second is compared with.
    expect(await callApi('growUpIndex')).toMatchObject({ isCheck: false })
    firstCheckId = await submitCheck({ habitIds: [ITEM.BREAKFAST, ITEM.STAYING_UP_LATE] })
    // This check and the friend's are there to be skipped: one differs in the form, the other in
    // the person. If the server simply took the previous check, the comparison would contain the
    // stiff neck instead of the insomnia.
    await submitCheck({ id: FORM_ID.EYES, itemIds: [SQUINTING] })
    const friend = { friendName: '外婆', friendTelephone: '13900000000', sex: SELF_CHECK_SEX.FEMALE, birthday: 0 }
    const { friendId } = await callApi('addOrUpdateMemberFriend', { ...friend, friendId: 0 })
    await submitCheck({ friendId, itemIds: [ITEM.STIFF_NECK] })
    secondCheckId = await submitCheck({
      itemIds: [ITEM.WAKING_UP, ITEM.IRRITABILITY, ITEM.CONSTIPATION],
      habitIds: [ITEM.BREAKFAST],
    })
  })

  test('is compared with the first check of the same person with the same form', async () => {
    const callApi = callAs(NEW_USER)
    const result = await callApi('getSelfCheckInfo', { id: secondCheckId })
    expect(result).toMatchObject({ bmi: 25, isSelf: true })
    // The first check has insomnia and waking up, the second has waking up, irritability and
    // constipation. So two symptoms are new, waking up remains, and insomnia is gone.
    expect(result.itemCount).toMatchObject({
      addCount: 2,
      willList: [{ id: ITEM.WAKING_UP }],
      finishList: [{ id: ITEM.INSOMNIA }],
    })
    // Staying up late was selected only in the first check, so no bad habit is left and one is
    // finished. Breakfast, which is in both checks, doesn't count here.
    expect(result.badHabitCount).toMatchObject({ thisCount: 0, finishCount: 1 })

    const comparison = await callApi('getSelfCheckInfoContrast', { ids: [firstCheckId, secondCheckId] })
    // Naming both checks must give the same counts as opening the second one, for which the server
    // finds the first by itself.
    expect(comparison.itemCount).toEqual(result.itemCount)
  })

  test('suggests exams and lessons that suit the symptoms', async () => {
    const result = await callAs(NEW_USER)('getSelfCheckInfo', { id: secondCheckId })
    expect(result.emphasisList).toMatchObject([{ name: '甲状腺功能', reasonsForSuggestion: ['夜里易醒', '容易烦躁'] }])
    expect(result.supplementList).toMatchObject([{ name: '肝肾功能' }])
    // Directions without lessons are also in the result, so they are filtered out before the names
    // are compared.
    const directionsWithLessons = result.reason!.filter(({ courseList }) => courseList!.length)
    expect(directionsWithLessons.map(({ name }) => name)).toEqual(['毒素', '内分泌'])
  })

  test('appears on the dashboard, in the list of checks and on the "mine" tab', async () => {
    const callApi = callAs(NEW_USER)
    // The second check has 3 symptoms, of which 2 are new and 1 remains. The first had 2, of which
    // 1 remains and 1 is gone.
    const symptomCounts = { th: 3, bf: 2, add: 2, still: 1, del: 1 }
    expect(await callApi('growUpIndex')).toMatchObject({ lastId: secondCheckId, numInfo: symptomCounts })
    expect((await callApi('checkSelf', { id: secondCheckId })).count).toEqual(symptomCounts)
    const listedChecks = await callApi('getUserCheckList')
    // Without further fields, the list leaves out the friend's check and the one with the form
    // about eyes. The order is from the oldest to the newest.
    expect(listedChecks.map(({ id }) => id)).toEqual([firstCheckId, secondCheckId])
    const { userinfo } = await callApi('memberIndex')
    // The numbers of checks by form.
    expect(userinfo).toMatchObject({ selfCheckInfoVOList: [{ count: 2 }, { count: 1 }, { count: 0 }] })
  })
})

describe('the server rejects', () => {
  interface RejectedCall {
    title: string
    /** By default, this is the user `main`. */
    user?: SeedUserKey | 'guest'
    endpoint: EndpointName
    fields: object
    msg: string
  }
  test.each<RejectedCall>([
    {
      title: 'a symptom of another form',
      endpoint: 'submitSelfCheck',
      fields: { ...CHECK, itemIds: [ITEM.INSOMNIA, SQUINTING] },
      msg: '自检项目不存在',
    },
    {
      title: "a check of another user's friend",
      endpoint: 'submitSelfCheck',
      fields: { ...CHECK, friendId: OTHER_USERS_FRIEND_ID },
      msg: '好友不存在',
    },
    {
      title: "the list of checks of another user's friend",
      endpoint: 'getUserCheckList',
      fields: { friendId: OTHER_USERS_FRIEND_ID },
      msg: '好友不存在',
    },
    {
      title: 'the list of checks of a user who is no fan',
      endpoint: 'getUserCheckList',
      fields: { fansId: STRANGER_ID },
      msg: '对方不是您的粉丝',
    },
    {
      title: 'the list of checks of a fan who does not allow it',
      endpoint: 'getUserCheckList',
      fields: { fansId: PRIVATE_FAN_ID },
      msg: '对方已关闭自检表权限',
    },
    {
      title: 'the comparison of checks of different persons',
      endpoint: 'getSelfCheckInfoContrast',
      fields: { ids: `${LATEST_CHECK_ID},${FRIENDS_CHECK_ID}` },
      msg: '只能对比同一个人的自检表',
    },
    { title: 'an unknown check', endpoint: 'getSelfCheckInfo', fields: { id: 1 }, msg: '自检记录不存在' },
    {
      title: "a post about another user's check",
      user: 'teamLeader',
      endpoint: 'selfCheckLearningCircle',
      fields: { id: LATEST_CHECK_ID, type: CHECK_CATEGORY.SYMPTOMS, content: '好多了' },
      msg: '只能分享自己的自检',
    },
    {
      title: 'an explanation by a user who is no student',
      user: 'learner',
      endpoint: 'submitPerfect',
      fields: { checkselfItemId: ITEM.INSOMNIA, content: '补充' },
      msg: '本功能仅对实战班学员开放',
    },
    {
      title: 'guests',
      user: 'guest',
      endpoint: 'selfCheckIntroduce',
      fields: { id: FORM_ID.MAIN },
      msg: '请先登录并绑定手机号',
    },
  ])('$title', async ({ user = 'main', endpoint, fields, msg }) => {
    // Comparing the message matters: a call that is rejected for a different reason, such as a
    // wrong id in the test data, must not pass.
    await expect(createApiClient(user, db)(endpoint, { ...fields })).rejects.toMatchObject({ msg })
  })
})

describe('a user who has opened the links of two others', () => {
  beforeEach(async () => {
    // The order of these two calls decides the result: the salesperson comes first and gets the
    // fan, and the later call for `main` changes nothing about that.
    await callAs(NEW_USER)('lockFans', { recommendId: getUserId('salesperson') })
    await callAs(NEW_USER)('lockFans', { recommendId: getUserId('main') })
  })
  // Both kinds of checks name the salesperson in `shareId`, so that only `source` can make the
  // difference between invited and not invited.
  const submitCheck = (source: string) =>
    callAs(NEW_USER)('submitSelfCheck', { ...CHECK, shareId: getUserId('salesperson'), source })

  test('is only a fan of the user whose link they opened first', async () => {
    const { fansList } = await callAs('salesperson')('getFansList')
    expect(fansList).toMatchObject([{ userId: getUserId(NEW_USER), telephone: undefined }])
    // The user `main` has other fans, so the search is narrowed to this user's nickname before the
    // list is expected to be empty.
    const otherFans = await callAs('main')('getFansList', { keyword: getSeedUser(db, NEW_USER).nickName })
    expect(otherFans.fansList).toEqual([])
  })

  test('is listed as invited only after a check by invitation', async () => {
    const callAsInviter = callAs('salesperson')
    await submitCheck(OTHER_SOURCE)
    expect(await callAsInviter('invitationCheckList')).toEqual([])

    const { selfCheckId } = await submitCheck(CHECK_SOURCE.INVITATION)
    const userId = getUserId(NEW_USER)
    expect(await callAsInviter('invitationCheckList')).toMatchObject([{ userId }])
    const invitedChecks = await callAsInviter('getUserCheckList', { fansId: userId, source: CHECK_SOURCE.INVITATION })
    expect(invitedChecks).toMatchObject([{ id: selfCheckId }])
    // Without `source`, the inviter sees both checks of the fan, including the one that did not
    // come from an invitation.
    expect(await callAsInviter('getUserCheckList', { fansId: userId })).toHaveLength(2)
  })
})
