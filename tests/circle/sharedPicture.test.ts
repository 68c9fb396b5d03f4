/** With which picture a post is shared. */

import { expect, test } from 'vitest'
import { FORUM_ID } from '@/apis/records/circle'
import { parsePosts } from '@/services/posts/post'
import { createPost } from './createPost'

/**
 * Checks which picture `parsePosts` chooses for sharing, once in the circle and once under a
 * lesson. A post's own picture wins in both places. Without one, homework uses the lesson's
 * picture in both, while another post about a lesson does so only under the lesson. The circle
 * otherwise falls back to the default picture, and under a lesson there is no fallback.
 */
const LESSON = { resourceType: 1, resourceId: 1, resourceName: '', resourceShareImg: 'lesson.png' }

test.each([
  {
    title: 'a post with a picture',
    post: createPost(1, { postImageList: ['own.png'], forumId: FORUM_ID.HOMEWORK, postResourceVo: LESSON }),
    pictureInCircle: 'own.png',
    pictureUnderLesson: 'own.png',
  },
  {
    title: 'homework without a picture',
    post: createPost(1, { forumId: FORUM_ID.HOMEWORK, postResourceVo: LESSON }),
    pictureInCircle: 'lesson.png',
    pictureUnderLesson: 'lesson.png',
  },
  {
    title: 'another post about a lesson, without a picture',
    post: createPost(1, { postResourceVo: LESSON }),
    pictureInCircle: 'default.png',
    pictureUnderLesson: 'lesson.png',
  },
  {
    title: 'a post without a picture or a lesson',
    post: createPost(1),
    pictureInCircle: 'default.png',
    pictureUnderLesson: undefined,
  },
])(
  '$title is shared with $pictureInCircle in the circle, and with $pictureUnderLesson under a lesson',
  ({ post, pictureInCircle, pictureUnderLesson }) => {
    // The default picture belongs to the response, not to the post. Only the flag differs between
    // the two calls.
    const response = { circlePostVoList: [post], circleUserInfoVo: { defaultHeadImage: 'default.png' } }
    const getSharedPicture = (isUnderLesson: boolean) => parsePosts(response, isUnderLesson)[0].shareMainImgUrl
    expect(getSharedPicture(false)).toBe(pictureInCircle)
    expect(getSharedPicture(true)).toBe(pictureUnderLesson)
  },
)
