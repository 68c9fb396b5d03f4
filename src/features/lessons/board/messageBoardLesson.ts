/** The lesson whose messages a `MessageBoard` shows. */
export interface MessageBoardLesson {
  /** The lesson's id. */
  pkId: number | string
  /** The server's name for the kind of lesson, such as `team`. */
  type: string
  /** Whether the lesson belongs to the class programme, whose messages the server keeps apart. */
  isProgrammeLesson?: boolean
}
