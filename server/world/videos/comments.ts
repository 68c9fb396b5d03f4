import { FORUM } from '../circle/forums'
import { bringsPosts, seedPost } from '../circle/seedPosts'
import { videoComments } from './commentTexts'
import { aboutVideo, shortVideoOf } from './shortVideos'
import { shownPosts } from '../circle/posts'
import { refuse } from '../../core/family'
import type { World } from '../../core/world'

/** A comment under a short video is a post of the homework forum, and a reply is a comment on that post. */

export const commentsUnder = (world: World, videoId: number) =>
  shownPosts(world).filter(({ shortVideo, about }) => shortVideo && about?.id === videoId)

/** What homework is about when it is written under a short video. */
export const aboutShortVideo = (id: string) => aboutVideo(shortVideoOf(id) ?? refuse(1, '视频不存在'))

const FIRST_COMMENT = 97_001
bringsPosts((world) =>
  videoComments.map(({ video, listed, ...text }, i) => ({
    ...seedPost(world, FIRST_COMMENT + i, { ...text, forum: FORUM.HOMEWORK }, aboutVideo(shortVideoOf(video)!)),
    shortVideo: true,
    unlisted: !listed,
  })),
)
