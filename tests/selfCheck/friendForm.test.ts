import { expect, test } from 'vitest'
import { useFriendForm } from '@/pages/grow/addFriend/useFriendForm'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, loseResponse, getPendingEndpoints } = holdRequests()

/** The form sends this id for a friend whom the server doesn't know yet. */
const NEW_FRIEND_ID = '0'

test('if the response for a new friend is lost, the next submission edits this friend instead of adding another', async () => {
  const { form, save } = await runInPage(useFriendForm, {
    path: 'pages/grow/addFriend/AddFriend',
    query: { type: 'add' },
  })
  Object.assign(form.value, { name: '大伟', phone: '13900002009', sex: '男', birthday: '2018-03-01' })
  void save()
  // Before and after each submission, the app loads the list of friends. So it finds a friend whose response was lost.
  await respond('getUserFriendList', [])
  const firstFields = await loseResponse('addOrUpdateMemberFriend')
  await loseResponse('getUserFriendList')
  expect(firstFields.friendId).toBe(NEW_FRIEND_ID)

  form.value.name = '小伟'
  void save()
  const addedFriend = { id: 7, ...firstFields, sex: Number(firstFields.sex), birthday: Number(firstFields.birthday) }
  // The app finds the friend of the first submission, and then prepares the second one.
  await respond('getUserFriendList', [addedFriend])
  await respond('getUserFriendList', [addedFriend])
  const secondFields = await respond('addOrUpdateMemberFriend', { friendId: addedFriend.id })
  expect(secondFields).toMatchObject({ friendId: String(addedFriend.id), friendName: '小伟' })
  expect(getPendingEndpoints()).toEqual([])
})
