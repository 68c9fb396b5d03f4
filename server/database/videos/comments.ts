import { FORUM } from '../circle/forums'
import { registerSeedPosts, createSeedPost } from '../circle/seedPosts'
import { videoComments } from './commentTexts'
import { describeVideo, findShortVideo } from './shortVideos'
import { getVisiblePosts } from '../circle/posts'
import { rejectRequest } from '../../core/endpoints'
import type { Database } from '../../core/database'

/**
 * A comment on a short video is stored as a post in the homework forum, and a reply to it as a comment on that post.
 */

export const getVideoComments = (db: Database, videoId: number) =>
  getVisiblePosts(db).filter(({ isVideoComment, topic }) => isVideoComment && topic?.id === videoId)

/** Returns the `topic` of a comment that the user writes on a short video. */
export const describeRequestedVideo = (id: string) => describeVideo(findShortVideo(id) ?? rejectRequest('视频不存在'))

const FIRST_COMMENT_ID = 97_001

registerSeedPosts((db) =>
  videoComments.map(({ videoId, isListed, ...comment }, index) => {
    const topic = describeVideo(findShortVideo(videoId)!)
    const post = createSeedPost(db, FIRST_COMMENT_ID + index, { ...comment, forumId: FORUM.HOMEWORK }, topic)
    return { ...post, isVideoComment: true, isUnlisted: !isListed }
  }),
)
