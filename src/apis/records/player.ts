/** The sound of a detail page: a slider, play and pause, and the way back to the list. */
export interface BarInfo extends Belonging {
  /** Without an address there is no bar. */
  resourceAddress?: string
  /** As `00:03:25`; else `audioDuration` in seconds. */
  resourceDuration?: string
  audioDuration?: number
  courseId?: ItemId
  courseBeFree?: boolean
}

/** What a detail page knows of where its item belongs. */
export interface Belonging {
  columnId?: ItemId
  /** 1, or the teacher who speaks in the course. */
  writerId?: ItemId
  trainingId?: ItemId
}

export type ItemId = number | string

export interface PlayNext {
  playInfo: {
    id: number
    audioId?: number
    audioAddress?: string
    title?: string
    columnName?: string
    columnId?: ItemId
    teacherImg?: string
    duration?: number
    /** Team columns: not expired, and not withdrawn. */
    canBuy?: boolean
    canShelves?: boolean
  }
  lastOne?: ItemId
  nextOne?: ItemId
}
