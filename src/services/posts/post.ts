/** A flag may come as a number or a boolean; it is set when it is truthy. */
export type Flag = number | boolean | null | undefined

/** Forums whose posts look and behave in their own way. */
export const FORUM = { HOMEWORK: 8, DIET: 12, SELF_CHECK: 13, SMALL_TARGET: 14 } as const

export const POST_STATUS = { HIDDEN: 0, NORMAL: 1, STUCK_IN_FORUM: 2, STUCK_IN_CIRCLE: 4 } as const

/** Why the circle refuses something. */
export const CIRCLE_CODE = {
  GONE_FOR_GOOD: 30002,
  POST_GONE: 30003,
  COMMENT_GONE: 30004,
  REPLY_GONE: 30005,
  ALREADY_LIKED: 30006,
  NOT_LIKED: 30007,
} as const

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

/** The rows of an answer, each with what the viewer may do and the picture it is shared with. Under a lesson only the lesson's own picture stands in. */
export function postsOf(
  { circlePostVoList, circleUserInfoVo: viewer }: CirclePostPage,
  underLesson = false,
): CirclePost[] {
  return (circlePostVoList ?? []).map((post) => ({
    ...post,
    adminIdentity: viewer?.adminIdentity,
    shareMainImgUrl:
      post.postImageList?.[0] ??
      (underLesson || post.forumId === FORUM.HOMEWORK ? post.postResourceVo?.resourceShareImg : undefined) ??
      (underLesson ? undefined : viewer?.defaultHeadImage),
  }))
}
