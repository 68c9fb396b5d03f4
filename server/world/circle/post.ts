/** What posts, comments and replies have in common. */
export interface Writing {
  userId: number
  written: number
  content: string
  /** Likes from before this world began. */
  likes: number
  /** Who likes it, and since when. */
  likedBy: Map<number, number>
}

export interface Reply extends Writing {
  replyId: number
  /** The writer of the reply that this one answers; missing where it answers the comment. */
  toUserId?: number
}

export interface Comment extends Writing {
  commentId: number
  replies: Reply[]
}

/** The lesson behind a piece of homework, the form behind a self-check, the plan behind a check-in. */
export interface About {
  /** 1 course, 2 article, 3 audio lesson, 4 video, 5 public lecture, 8 camp course; 0 for what is no lesson. */
  type: number
  id: number
  name: string
  picture: string
  learners: number
  trainingId?: number
  /** 10 and 11 keep the lesson's card out of the post. */
  subtype?: number
}

export interface Post extends Writing {
  postId: number
  forumId: number
  images: string[]
  picked: 0 | 1
  /** The moderator who featured it, and when. */
  pickedBy?: { userId: number; time: number }
  /** 0 shielded or deleted, 1 normal, 2 stuck in its forum, 4 stuck in the whole circle. */
  state: 0 | 1 | 2 | 4
  /** By its writer, among whose homework a shielded one still stands. */
  deleted?: boolean
  shares: number
  comments: Comment[]
  about?: About
  /** The self-check that it tells of, and the category that got better. */
  check?: { id: number; category: number }
  /** It stands under its lesson and among its writer's homework, but in none of the circle's feeds. */
  unlisted?: boolean
  /** It is a comment under the short video `about`, and its messages lead there. */
  shortVideo?: boolean
}
