/** Tests how a message quotes the post, comment or video that it is about. */

import { expect, test } from 'vitest'
import { MESSAGE_EVENT, MESSAGE_SOURCE } from '@/apis/records/circleMessages'
import { describeMessageTarget } from '@/pages/cycle/messageCenter/messages'

/** The values of `resourceType` in a message. */
const POST = 1
const COMMENT = 2
const UNKNOWN_SOURCE = 99

test.each([
  { title: 'a post of the circle', type: MESSAGE_SOURCE.CIRCLE, resourceType: POST, expected: '帖子：字' },
  { title: 'a comment in the circle', type: MESSAGE_SOURCE.CIRCLE, resourceType: COMMENT, expected: '评论：字' },
  // Users can only comment on short videos, so the resource type doesn't matter.
  { title: 'a short video', type: MESSAGE_SOURCE.VIDEO, resourceType: POST, expected: '评论：字' },
  { title: 'something unknown', type: UNKNOWN_SOURCE, resourceType: POST, expected: '' },
])('a message about $title quotes "$expected"', ({ type, resourceType, expected }) => {
  const message = { type, resourceType, contentType: MESSAGE_EVENT.POST_LIKED, resourceContent: '字' }
  expect(describeMessageTarget(message)).toBe(expected)
})
