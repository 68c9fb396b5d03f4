import { describe, expect, test } from 'vitest'
import { FORUM_ID, POST_STATUS, type CirclePost } from '@/apis/records/circle'
import { getRowModerationActions, type ModerationAction } from '@/services/posts/moderation'
import { parsePosts } from '@/services/posts/post'
import { createPost } from './createPost'

interface ModerationCase {
  title: string
  post: Partial<CirclePost>
  canPin: boolean
  expected: ModerationAction[]
}
const UNKNOWN_STATUS = 3
test.each<ModerationCase>([
  {
    title: 'an ordinary post',
    post: { postStatus: POST_STATUS.NORMAL, picked: 0 },
    canPin: true,
    expected: ['pin', 'feature', 'shield'],
  },
  {
    title: 'a pinned and featured post',
    post: { postStatus: POST_STATUS.PINNED_IN_CIRCLE, picked: 1 },
    canPin: true,
    expected: ['unpin', 'unfeature', 'shield'],
  },
  {
    title: 'a pinned post in a list without pinned posts',
    post: { postStatus: POST_STATUS.PINNED_IN_FORUM, picked: 0 },
    canPin: false,
    expected: ['unpin', 'feature', 'shield'],
  },
  {
    title: 'a featured post in a list without pinned posts',
    post: { postStatus: POST_STATUS.NORMAL, picked: 1 },
    canPin: false,
    expected: ['unfeature', 'shield'],
  },
  {
    title: 'a check-in for a small target',
    post: { postStatus: POST_STATUS.PINNED_IN_FORUM, forumId: FORUM_ID.GOAL },
    canPin: true,
    expected: ['shield'],
  },
  { title: 'a post with an unknown status', post: { postStatus: UNKNOWN_STATUS }, canPin: true, expected: [] },
])('the menu for $title offers $expected', ({ post, canPin, expected }) => {
  expect(getRowModerationActions(createPost(1, post), canPin)).toEqual(expected)
})

describe('a post is shared', () => {
  const lesson = { resourceType: 1, resourceId: 1, resourceName: '', resourceShareImg: 'lesson' }
  const ownPicture = createPost(1, { postImageList: ['own'], forumId: FORUM_ID.HOMEWORK })
  const homework = createPost(2, { forumId: FORUM_ID.HOMEWORK, postResourceVo: lesson })
  const checkIn = createPost(3, { forumId: FORUM_ID.GOAL, postResourceVo: lesson })
  const plainPost = createPost(4)

  const getSharedPictures = (isUnderLesson: boolean) => {
    const response = {
      circlePostVoList: [ownPicture, homework, checkIn, plainPost],
      circleUserInfoVo: { defaultHeadImage: 'circle' },
    }
    return parsePosts(response, isUnderLesson).map(({ shareMainImgUrl }) => shareMainImgUrl)
  }

  test('from the circle with its own picture, the picture of its lesson if it is homework, or the default picture', () => {
    expect(getSharedPictures(false)).toEqual(['own', 'lesson', 'circle', 'circle'])
  })
  test('from the page of a lesson with its own picture or the picture of the lesson', () => {
    expect(getSharedPictures(true)).toEqual(['own', 'lesson', 'lesson', undefined])
  })
})
