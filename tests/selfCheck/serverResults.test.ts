/** Tests how the mock server compares and evaluates checks. */

import { beforeEach, describe, expect, test } from 'vitest'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'
import { EYE_FORM_SYMPTOM_ID, FORM_ID, ITEM, USER_WITHOUT_CHECKS } from './seedData'
import { CHECK_FIELDS } from './serverFields'

let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  callApi = createApiClient(USER_WITHOUT_CHECKS, new Database())
})

test('the dashboard of a new user has no check', async () => {
  expect(await callApi('growUpIndex')).toMatchObject({ isCheck: false })
})

describe('after a second check', () => {
  let firstCheckId: number
  let secondCheckId: number

  async function submitCheck(fields: object): Promise<number> {
    const { selfCheckId } = await callApi('submitSelfCheck', { ...CHECK_FIELDS, ...fields })
    return selfCheckId!
  }

  beforeEach(async () => {
    firstCheckId = await submitCheck({
      itemIds: [ITEM.INSOMNIA, ITEM.WAKING_UP],
      habitIds: [ITEM.BREAKFAST, ITEM.STAYING_UP_LATE],
    })

    // Neither the check with another form nor that of a friend may count as the previous check.
    await submitCheck({ id: FORM_ID.EYES, itemIds: [EYE_FORM_SYMPTOM_ID] })
    const { friendId } = await callApi('addOrUpdateMemberFriend', {
      friendId: 0, // Adds a new friend.
      friendName: '外婆',
      friendTelephone: '13900000000',
      sex: SELF_CHECK_SEX.FEMALE,
      birthday: 0,
    })
    await submitCheck({ friendId, itemIds: [ITEM.STIFF_NECK] })

    secondCheckId = await submitCheck({
      itemIds: [ITEM.WAKING_UP, ITEM.IRRITABILITY, ITEM.CONSTIPATION],
      habitIds: [ITEM.BREAKFAST],
    })
  })

  test('the second check is compared with the previous check of the same person and form', async () => {
    const result = await callApi('getSelfCheckInfo', { id: secondCheckId })
    // 25 is the body mass index for the height and weight in `CHECK_FIELDS`.
    expect(result).toMatchObject({ bmi: 25, isSelf: true })
    // "Will" means items that are still there, and "finish" those that are gone.
    expect(result.itemCount).toMatchObject({
      addCount: 2,
      willList: [{ id: ITEM.WAKING_UP }],
      finishList: [{ id: ITEM.INSOMNIA }],
    })
    expect(result.badHabitCount).toMatchObject({ thisCount: 0, finishCount: 1 })

    const comparison = await callApi('getSelfCheckInfoContrast', { ids: [firstCheckId, secondCheckId] })
    expect(comparison.itemCount).toEqual(result.itemCount)
  })

  test('the result suggests exams and lessons that suit the symptoms', async () => {
    const result = await callApi('getSelfCheckInfo', { id: secondCheckId })
    // Waking up and irritability belong to the direction 内分泌 (hormones), and constipation to 毒素 (detoxification).
    // An exam is important (`emphasisList`) if there are at least two symptoms of its direction.
    expect(result.emphasisList).toMatchObject([{ name: '甲状腺功能', reasonsForSuggestion: ['夜里易醒', '容易烦躁'] }])
    expect(result.supplementList).toMatchObject([{ name: '肝肾功能' }])
    const directionsWithLessons = result.reason!.filter(({ courseList }) => courseList!.length)
    expect(directionsWithLessons.map(({ name }) => name)).toEqual(['毒素', '内分泌'])
  })

  test('the dashboard and the result page of the old form show how many symptoms the check has', async () => {
    // "th" is the number of symptoms in this check, and "bf" in the one before.
    const symptomCounts = { th: 3, bf: 2, add: 2, still: 1, del: 1 }
    expect(await callApi('growUpIndex')).toMatchObject({ lastId: secondCheckId, numInfo: symptomCounts })
    const { count } = await callApi('checkSelf', { id: secondCheckId })
    expect(count).toEqual(symptomCounts)
  })

  test('the list of checks begins with the oldest', async () => {
    const listedChecks = await callApi('getUserCheckList')
    expect(listedChecks.map(({ id }) => id)).toEqual([firstCheckId, secondCheckId])
  })

  test('the "mine" tab shows how many checks the user has made with each form', async () => {
    const { userinfo } = await callApi('memberIndex')
    // The numbers of own checks with the main form, the form about eyes, and the form for mothers.
    expect(userinfo).toMatchObject({ selfCheckInfoVOList: [{ count: 2 }, { count: 1 }, { count: 0 }] })
  })
})
