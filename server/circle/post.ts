export interface PostComment {
  commentId: number
  userId: number
  comment: string
}

export interface Post {
  postId: number
  userId: number
  forumId: number
  written: number
  content: string
  images: string[]
  picked: 0 | 1
  /** 0 hidden, 1 normal, 2 stuck in its forum, 4 stuck in the whole circle. */
  state: 0 | 1 | 2 | 4
  /** Likes from before, and those of the members by name. */
  likes: number
  likedBy: Set<number>
  shares: number
  comments: PostComment[]
  about?: { type: number; id: number; name: string; picture: string; learners: number; trainingId?: number }
}
