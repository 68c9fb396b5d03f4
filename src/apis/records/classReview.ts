/** The review page of a past practical class (往期回顾). Field names are the server's. */

/** A summary of a past class. */
export interface ClassReview {
  title?: string
  /** The number of students. */
  studyPeople?: number
  /** The number of students who have finished the class. */
  graduatePeople?: number
  /** How many times students have submitted homework. */
  homeworkNum?: number
  memoryShareDesc?: string
  memoryShareImg?: string
}

export interface ClassPhotos {
  /** The heading above the photos. */
  cateName?: string
  imgList?: string[]
}
