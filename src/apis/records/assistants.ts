/**
 * The page on which users choose an assistant. The server calls assistants "professors". Field names are the server's.
 */

/** The `professorType` in a request: from whom the user can choose. */
export const PROFESSOR_TYPE = {
  ANY: 0,
  /** Assistants who sell electronic tickets. */
  TICKET: 1,
  /** Class officers (班干部): students who help to run a class. */
  CLASS_OFFICERS: 2,
  /** Class teachers. */
  TEACHER: 3,
} as const

export interface ProfessorItem {
  id: number
  name?: string
  headImg?: string
}

/**
 * The assistant whom the user has chosen. The page with the list passes this object to `chooseValue`, a method of the
 * page that has opened it.
 */
export interface AssistantChoice {
  /** The assistant's name. */
  chooseValue: string
  /** The assistant's id. */
  teacherId: number
}
