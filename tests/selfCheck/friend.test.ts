import { expect, test } from 'vitest'
import { useFriendForm } from '@/pages/grow/addFriend/useFriendForm'
import { holdCalls } from '../support/heldCalls'
import { onPage } from '../support/onPage'

const { answer, reply, waiting } = holdCalls()

test('after a lost response, saving a new friend again edits that friend instead of adding another', async () => {
  const { form, save } = await onPage(useFriendForm, { path: 'pages/grow/addFriend/AddFriend', query: { type: 'add' } })
  Object.assign(form.value, { name: '大伟', phone: '13900002009', sex: '男', birthday: '2018-03-01' })
  void save()
  await answer('getUserFriendList', [])
  const sent = await reply('addOrUpdateMemberFriend', 'lost')
  await reply('getUserFriendList', 'lost')
  expect(sent.friendId).toBe('0')

  form.value.name = '小伟'
  void save()
  const there = { id: 7, ...sent, sex: Number(sent.sex), birthday: Number(sent.birthday) }
  await answer('getUserFriendList', [there])
  await answer('getUserFriendList', [there])
  expect(await answer('addOrUpdateMemberFriend', { friendId: 7 })).toMatchObject({ friendId: '7', friendName: '小伟' })
  expect(waiting()).toEqual([])
})
