/** A summary of a past class. */
export interface ClassReview {
  title?: string
  /** The number of students. */
  studyPeople?: number
  /** The number of students who have finished the class. */
  graduatePeople?: number
  /** The number of submitted homeworks. */
  homeworkNum?: number
  memoryShareDesc?: string
  memoryShareImg?: string
}
export interface ClassPhotos {
  /** The heading above the photos. */
  cateName?: string
  imgList?: string[]
}
