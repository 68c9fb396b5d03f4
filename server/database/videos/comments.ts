/**
 * A comment on a short video is stored as a post in the homework forum, and a reply to it as a comment on that post.
 */

import { FORUM } from '../circle/forums'
import { registerSeedPosts, createSeedPost } from '../circle/seedPosts'
import { seedComments } from './commentTexts'
import { findShortVideo, toPostTopic } from './shortVideos'
import { getVisiblePosts } from '../circle/posts'
import { throwRejection } from '../../core/endpoints'
import type { Database } from '../../core/database'

export const getVideoComments = (db: Database, videoId: number) =>
  getVisiblePosts(db).filter(({ isVideoComment, topic }) => isVideoComment && topic?.id === videoId)

/** Returns the `topic` of a new comment on a short video. Rejects the request if there is no such video. */
export const describeRequestedVideo = (id: string) => toPostTopic(findShortVideo(id) ?? throwRejection('视频不存在'))

/** The ids of the other seed comments follow in their order. */
const FIRST_COMMENT_ID = 97_001

registerSeedPosts((db) =>
  seedComments.map(({ videoId, appearsInCircle, ...comment }, index) => {
    const topic = toPostTopic(findShortVideo(videoId)!)
    const post = createSeedPost(db, FIRST_COMMENT_ID + index, { ...comment, forumId: FORUM.HOMEWORK }, topic)
    return { ...post, isVideoComment: true, isUnlisted: !appearsInCircle }
  }),
)
