/** The messages with which the mock server tells users what others have done with their posts and comments. */

import { expect, test } from 'vitest'
import { MESSAGE_EVENT, MESSAGE_FILTER, MESSAGE_SOURCE } from '@/apis/records/circleMessages'
import { OPERATION } from '@/apis/records/circle'
import type { CodeOf } from '@/utils/codes'
import type { SeedUserKey } from '../../server/core/users'
import { countUnreadMessages, getMessagesTo } from '../../server/database/circle/messages'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { FIRST_50_ROWS, AUTHOR, createServerWithPost, MODERATOR, READER } from './serverFixture'

const { POST_LIKED, POST_COMMENTED, COMMENT_LIKED, REPLY_LIKED, COMMENT_REPLIED, POST_FEATURED } = MESSAGE_EVENT

/**
 * The reader comments on the author's post, and the author replies. Both like the post, the comment and the reply. A
 * moderator features the post.
 */
async function setUpMessages() {
  const { db, postId, getUserId, callAs, addCommentAndReply } = createServerWithPost()
  const countUnread = () => countUnreadMessages(db, getUserId(AUTHOR))
  const unreadBefore = countUnread()

  const { commentId, replyId } = await addCommentAndReply()
  for (const user of [READER, AUTHOR] as const) {
    await callAs(user, 'postLike', { postId, isPraise: OPERATION.DO })
    await callAs(user, 'commentLike', { postId, commentId, state: true })
    await callAs(user, 'commentLike', { postId, commentId, replyId, state: true })
  }
  await callAs(MODERATOR, 'postChoicenessOperate', { postId, type: OPERATION.DO })

  /**
   * Loads the messages, which marks them as read. Returns the `MESSAGE_EVENT` of each message about the post, in the
   * order of the constants above.
   */
  async function loadEvents(user: SeedUserKey, filter?: CodeOf<typeof MESSAGE_FILTER>): Promise<number[]> {
    const messages = await callAs(user, 'messageList', { ...FIRST_50_ROWS, type: filter })
    const messagesAboutPost = messages.filter((message) => message.postId === postId)
    return messagesAboutPost.map(({ contentType }) => contentType).sort((a, b) => a - b)
  }
  return { unreadBefore, countUnread, loadEvents }
}

test('users get messages about what others have done, but not about what they have done themselves', async () => {
  const { loadEvents } = await setUpMessages()
  expect(await loadEvents(AUTHOR)).toEqual([POST_LIKED, POST_COMMENTED, REPLY_LIKED, POST_FEATURED])
  expect(await loadEvents(READER)).toEqual([COMMENT_LIKED, COMMENT_REPLIED])
})

test.each([
  { filter: 'RECEIVED_COMMENTS', expected: [POST_COMMENTED] },
  { filter: 'SENT_COMMENTS', expected: [COMMENT_REPLIED] },
  { filter: 'LIKES', expected: [POST_LIKED, REPLY_LIKED] },
  { filter: 'FEATURED_POSTS', expected: [POST_FEATURED] },
] as const)('the filter $filter selects only its own messages', async ({ filter, expected }) => {
  const { loadEvents } = await setUpMessages()
  expect(await loadEvents(AUTHOR, MESSAGE_FILTER[filter])).toEqual(expected)
})

test('new messages are unread until the user opens the list', async () => {
  const { unreadBefore, countUnread, loadEvents } = await setUpMessages()
  const newMessages = [POST_LIKED, POST_COMMENTED, REPLY_LIKED, POST_FEATURED]
  expect(countUnread()).toBe(unreadBefore + newMessages.length)
  await loadEvents(AUTHOR) // As when the user opens the list.
  expect(countUnread()).toBe(0)
})

test('messages about homework of the class programme exist before anybody has opened the programme', () => {
  const { db, getUserId } = createServerWithPost()
  const messages = getMessagesTo(db, getUserId('main'))
  getStudyRecords(db) // Any request of the programme creates this table, and with it the posts of its seed data.
  expect(getMessagesTo(db, getUserId('main'))).toEqual(messages)
})

test('in the seed data, the user `main` has every kind of message', async () => {
  const { callAs } = createServerWithPost()
  const messages = await callAs('main', 'messageList', FIRST_50_ROWS)
  const events = new Set(messages.map(({ contentType }) => contentType))
  expect(events).toEqual(new Set(Object.values(MESSAGE_EVENT)))
})

test('a message about a comment on a short video leads to the video', async () => {
  const { callAs } = createServerWithPost()
  const messages = await callAs('main', 'messageList', FIRST_50_ROWS)
  const message = messages.find(({ contentType }) => contentType === MESSAGE_EVENT.VIDEO_COMMENT_REPLIED)!
  /** The video in the seed data on which `main` has commented. */
  const VIDEO_ID = 7001
  // Comments on short videos are stored as posts.
  expect(message).toMatchObject({ type: MESSAGE_SOURCE.VIDEO, fromId: VIDEO_ID, commentId: message.postId })
})
