/** The fields that posts, comments and replies have in common. */
export interface UserText {
  userId: number
  writtenAt: number
  content: string
  /** The number of likes by people who aren't named in `likedBy`. Only seed data have them. */
  likes: number
  /** The users who like it, each with the time. */
  likedBy: Map<number, number>
}

export interface Reply extends UserText {
  replyId: number
  /** The user whose reply this one replies to. Missing if it replies to the comment. */
  toUserId?: number
}

export interface Comment extends UserText {
  commentId: number
  replies: Reply[]
}

/** What a post is about: the lesson of homework, the form of a self-check, or the plan of a check-in. */
export interface About {
  /** 1: course, 2: article, 3: audio lesson, 4: video, 5: public lecture, 8: camp lesson. 0: not a lesson. */
  type: number
  id: number
  name: string
  picture: string
  learners: number
  trainingId?: number
  /** With 10 or 11, the app doesn't show the lesson in the post. */
  subtype?: number
}

export interface Post extends UserText {
  postId: number
  forumId: number
  images: string[]
  /** 1 if a moderator has featured the post. */
  picked: 0 | 1
  /** Who has featured it, and when. */
  pickedBy?: { userId: number; time: number }
  /** 0: shielded or deleted, 1: normal, 2: pinned in its forum, 4: pinned in the whole circle. */
  state: 0 | 1 | 2 | 4
  /** The author has deleted the post. Posts that a moderator has shielded stay in the author's list of homework. */
  deleted?: boolean
  shares: number
  comments: Comment[]
  about?: About
  /** The self-check that the post is about, and the category of what has improved. */
  check?: { id: number; category: number }
  /** The post appears only under its lesson and in its author's list of homework. */
  unlisted?: boolean
  /** The post is a comment on the short video `about`. Messages about it open the video. */
  shortVideo?: boolean
}
