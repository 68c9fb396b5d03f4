/*
 * Holds each request of the friend form until the test answers it or loses its response, so the
 * order of the requests is part of what is tested.
 */
import { expect, test } from 'vitest'
import { useFriendForm } from '@/pages/grow/addFriend/useFriendForm'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, loseResponse, getPendingNames } = holdRequests()

test('after a lost response, saving a new friend again edits that friend instead of adding another', async () => {
  const { form, save } = await runInPage(useFriendForm, {
    path: 'pages/grow/addFriend/AddFriend',
    query: { type: 'add' },
  })
  Object.assign(form.value, { name: '大伟', phone: '13900002009', sex: '男', birthday: '2018-03-01' })
  // Not awaited, because saving can't finish before the test has dealt with the requests below.
  void save()
  await respond('getUserFriendList', [])
  const sent = await loseResponse('addOrUpdateMemberFriend')
  await loseResponse('getUserFriendList')
  expect(sent.friendId).toBe('0')

  form.value.name = '小伟'
  void save()
  // Sent fields are text, so the sex and birthday become numbers again for the list.
  const there = { id: 7, ...sent, sex: Number(sent.sex), birthday: Number(sent.birthday) }
  await respond('getUserFriendList', [there])
  await respond('getUserFriendList', [there])
  expect(await respond('addOrUpdateMemberFriend', { friendId: 7 })).toMatchObject({ friendId: '7', friendName: '小伟' })
  expect(getPendingNames()).toEqual([])
})
