import { POST_STATUS, type CirclePost } from '@/apis/records/circle'

/** Creates an ordinary post as the server sends it in lists. `fields` replace some of its values. */
export const createPost = (postId: number, fields: Partial<CirclePost> = {}): CirclePost => ({
  postId,
  userId: 9,
  postUserName: '暖暖',
  postHeadUrl: '/a.png',
  publishDate: '刚刚',
  postContent: `第${postId}帖`,
  forumId: 1,
  picked: 0,
  postStatus: POST_STATUS.NORMAL,
  isPraise: 0,
  praiseCount: 5,
  replyCount: 1,
  shareCount: 0,
  commentCount: 1,
  ...fields,
})
