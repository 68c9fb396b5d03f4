import type { Flag } from './common'

/** What stands behind a post: a lesson, a self-check or a small target. */
export interface PostResource {
  /** 1 course, 2 article, 3 audio lesson, 4 video, 5 public lecture, 8 camp course. */
  resourceType: number
  resourceId: number
  trainingId?: number
  resourceName: string
  resourceImg?: string
  resourceShareImg?: string
  resourceNum?: number
  subtypeOfResource?: number
}

export interface CirclePost {
  postId: number
  userId: number
  postUserName: string
  postHeadUrl: string
  publishDate: string
  postContent?: string
  postImageList?: string[] | null
  forumId: number
  forumName?: string
  /** Red, green and blue as decimal numbers with commas between them. */
  backgroundColor?: string
  picked: Flag
  postStatus: number
  isPraise: Flag
  praiseCount: number
  replyCount: number
  shareCount: number
  commentCount: number
  forHelp?: Flag
  selfCheckInfoId?: number
  postResourceVo?: PostResource | null
  circlePostHomeCommentListVo?: { commentId: number; userName: string; comment: string }[] | null
  shareTitle?: string
  shareContent?: string
  /** The viewer looks after the circle. The app adds it, and the picture that the post is shared with. */
  adminIdentity?: Flag
  shareMainImgUrl?: string
}

/** The viewer, as the circle knows them. */
export interface CircleViewer {
  userId?: number
  userHeadUrl?: string
  adminIdentity?: Flag
  isSilence?: Flag
  defaultHeadImage?: string
}

export interface CirclePostPage {
  circlePostVoList: CirclePost[]
  circleUserInfoVo?: CircleViewer
}
