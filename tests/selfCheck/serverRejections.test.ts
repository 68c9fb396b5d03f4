/** Tests which requests about checks the mock server rejects. */

import { expect, test } from 'vitest'
import { CHECK_CATEGORY } from '@/apis/records/selfCheck'
import type { EndpointName } from '../../server/core/appEndpoints'
import type { SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'
import { EYE_FORM_SYMPTOM_ID, FORM_ID, FRIENDS_CHECK_ID, ITEM, LATEST_CHECK_ID } from './seedData'
import { CHECK_FIELDS } from './serverFields'

/** A friend of the user `teamLeader`. */
const OTHER_USERS_FRIEND_ID = 604

/** A user who isn't a fan of the user `main`. */
const STRANGER_ID = 1012

/** A fan of the user `main` who doesn't share any checks. */
const PRIVATE_FAN_ID = 1009

/**
 * Two rows may expect the same `msg`, so the title is what tells them apart in a test report.
 */
interface RejectedCall {
  title: string
  /** By default, this is the user `main`. */
  user?: SeedUserKey | 'guest'
  endpoint: EndpointName
  /**
   * The type accepts every key, so the compiler won't notice a misspelled field name. Rows that
   * submit a check spread `CHECK_FIELDS` and change one field, so that this field alone can cause
   * the rejection.
   */
  fields: Record<string, unknown>
  msg: string
}

// The type argument lets rows omit `user`, although the callback destructures it.
test.each<RejectedCall>([
  {
    title: 'a symptom of another form',
    endpoint: 'submitSelfCheck',
    fields: { ...CHECK_FIELDS, itemIds: [ITEM.INSOMNIA, EYE_FORM_SYMPTOM_ID] },
    msg: '自检项目不存在',
  },
  {
    title: "a check of another user's friend",
    endpoint: 'submitSelfCheck',
    fields: { ...CHECK_FIELDS, friendId: OTHER_USERS_FRIEND_ID },
    msg: '好友不存在',
  },
  {
    title: "the list of checks of another user's friend",
    endpoint: 'getUserCheckList',
    fields: { friendId: OTHER_USERS_FRIEND_ID },
    msg: '好友不存在',
  },
  {
    title: 'the list of checks of a user who is not a fan',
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
    title: 'the comparison of checks of different people',
    endpoint: 'getSelfCheckInfoContrast',
    fields: { ids: [LATEST_CHECK_ID, FRIENDS_CHECK_ID] },
    msg: '只能对比同一个人的自检表',
  },
  { title: 'an unknown check', endpoint: 'getSelfCheckInfo', fields: { id: 1 }, msg: '自检记录不存在' },
  {
    title: "a post about another user's check",
    user: 'teamLeader',
    endpoint: 'selfCheckLearningCircle',
    // The check belongs to the user `main`.
    fields: { id: LATEST_CHECK_ID, type: CHECK_CATEGORY.SYMPTOMS, content: '好多了' },
    msg: '只能分享自己的自检',
  },
  {
    title: 'a suggestion by a user who is not a student',
    user: 'learner',
    endpoint: 'submitPerfect',
    fields: { checkselfItemId: ITEM.INSOMNIA, content: '补充' },
    msg: '本功能仅对实战班学员开放',
  },
  {
    title: 'a guest who opens the introduction of a form',
    user: 'guest',
    endpoint: 'selfCheckIntroduce',
    fields: { id: FORM_ID.MAIN },
    msg: '请先登录并绑定手机号',
  },
])('the server rejects $title', async ({ user = 'main', endpoint, fields, msg }) => {
  // The caller matters as much as the fields: `LATEST_CHECK_ID` belongs to `main`, so the row
  // about a post has to call as `teamLeader` to be rejected.
  const callApi = createApiClient(user)
  // `rejects` also fails the test if the server accepts the call. The text is compared because a
  // request that fails for another reason, such as a missing field, must not pass. Without
  // `await`, the test would end before the comparison.
  await expect(callApi(endpoint, fields)).rejects.toMatchObject({ msg })
})
