import { FORUM } from '../circle/forums'
import { addSeedPosts, createSeedPost } from '../circle/seedPosts'
import { videoComments } from './commentTexts'
import { aboutVideo, shortVideoOf } from './shortVideos'
import { getVisiblePosts } from '../circle/posts'
import { throwError } from '../../core/endpoints'
import type { Database } from '../../core/database'

/** A comment on a short video is stored as a post in the homework forum, and a reply to it as a comment on that post. */

export const commentsUnder = (db: Database, videoId: number) =>
  getVisiblePosts(db).filter(({ isVideoComment, about }) => isVideoComment && about?.id === videoId)

/** Returns the `about` of a comment that the user writes on a short video. */
export const aboutShortVideo = (id: string) => aboutVideo(shortVideoOf(id) ?? throwError(1, '视频不存在'))

const FIRST_COMMENT_ID = 97_001
addSeedPosts((db) =>
  videoComments.map(({ videoId, isListed, ...comment }, index) => ({
    ...createSeedPost(
      db,
      FIRST_COMMENT_ID + index,
      { ...comment, forumId: FORUM.HOMEWORK },
      aboutVideo(shortVideoOf(videoId)!),
    ),
    isVideoComment: true,
    isUnlisted: !isListed,
  })),
)
