import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

const check = {
  id: 1,
  sex: 1,
  name: '安然',
  birthday: Date.UTC(1991, 5, 1),
  height: 160,
  weight: 64,
  itemIds: [101, 102],
}

test('a check is compared with the previous one of the same person and form, and appears everywhere', async () => {
  const callApi = createApiClient(6)
  expect(await callApi('growUpIndex')).toMatchObject({ isCheck: false })
  const { selfCheckId: first } = await callApi('submitSelfCheck', { ...check, habitIds: [1101, 2201] })
  await callApi('submitSelfCheck', { ...check, id: 2, itemIds: [501] })
  const friend = { friendName: '外婆', friendTelephone: '13900000000', sex: 1, birthday: 0 }
  const { friendId } = await callApi('addOrUpdateMemberFriend', { ...friend, friendId: 0 })
  await callApi('submitSelfCheck', { ...check, friendId, itemIds: [401] })
  const { selfCheckId: id } = await callApi('submitSelfCheck', { ...check, itemIds: [102, 104, 302], habitIds: [1101] })

  const result = await callApi('getSelfCheckInfo', { id })
  expect(result).toMatchObject({
    bmi: 25,
    isSelf: true,
    itemCount: { addCount: 2, willList: [{ id: 102 }], finishList: [{ id: 101 }] },
    badHabitCount: { thisCount: 0, finishCount: 1 },
    emphasisList: [{ name: '甲状腺功能', reasonsForSuggestion: ['夜里易醒', '容易烦躁'] }],
    supplementList: [{ name: '肝肾功能' }],
  })
  expect(result.reason!.filter(({ courseList }) => courseList!.length).map(({ name }) => name)).toEqual([
    '毒素',
    '内分泌',
  ])
  expect((await callApi('getSelfCheckInfoContrast', { ids: [first, id] })).itemCount).toEqual(result.itemCount)
  const numInfo = { th: 3, bf: 2, add: 2, still: 1, del: 1 }
  expect(await callApi('growUpIndex')).toMatchObject({ lastId: id, numInfo })
  expect((await callApi('checkSelf', { id })).count).toEqual(numInfo)
  expect((await callApi('getUserCheckList')).map((row) => row.id)).toEqual([first, id])
  expect((await callApi('memberIndex')).userinfo).toMatchObject({
    selfCheckInfoVOList: [{ count: 2 }, { count: 1 }, { count: 0 }],
  })
})

test.each([
  [0, 'submitSelfCheck', { ...check, itemIds: [101, 501] }, '自检项目不存在'],
  [0, 'submitSelfCheck', { ...check, friendId: 604 }, '好友不存在'],
  [0, 'getUserCheckList', { friendId: 604 }, '好友不存在'],
  [0, 'getUserCheckList', { fansId: 1012 }, '对方不是您的粉丝'],
  [0, 'getUserCheckList', { fansId: 1009 }, '对方已关闭自检表权限'],
  [0, 'getSelfCheckInfoContrast', { ids: '5004,5008' }, '只能对比同一个人的自检表'],
  [0, 'getSelfCheckInfo', { id: 1 }, '自检记录不存在'],
  [1, 'selfCheckLearningCircle', { id: 5004, type: 1, content: '好多了' }, '只能分享自己的自检'],
  [3, 'submitPerfect', { checkselfItemId: 101, content: '补充' }, '本功能仅对实战班学员开放'],
  ['guest', 'selfCheckIntroduce', { id: 1 }, '请先登录并绑定手机号'],
] as const)('for user %s, %s with %o is rejected', async (who, name, fields, msg) => {
  await expect(createApiClient(who)(name, fields)).rejects.toMatchObject({ msg })
})

test('an invited user becomes a fan, and the list of invited checks has no others', async () => {
  const db = new Database()
  const [inviter, visitor] = [createApiClient('salesperson', db), createApiClient(6, db)]
  await visitor('lockFans', { recommendId: 1006 })
  await visitor('lockFans', { recommendId: 1001 })
  await visitor('submitSelfCheck', { ...check, shareId: 1006, source: 6 })
  expect((await inviter('getFansList')).fansList).toMatchObject([{ userId: 1007, telephone: undefined }])
  expect(await inviter('invitationCheckList')).toEqual([])

  const { selfCheckId: id } = await visitor('submitSelfCheck', { ...check, shareId: 1006, source: 2 })
  expect(await inviter('invitationCheckList')).toMatchObject([{ userId: 1007 }])
  expect(await inviter('getUserCheckList', { fansId: 1007, source: 2 })).toMatchObject([{ id }])
  expect(await inviter('getUserCheckList', { fansId: 1007 })).toHaveLength(2)
  expect((await createApiClient('main', db)('getFansList', { keyword: '木木' })).fansList).toEqual([])
})
