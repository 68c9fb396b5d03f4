/** `professorType` of a request: which assistants the user can choose from. Cadres are students who help to run a class. */
export const PROFESSOR_TYPE = { ANY: 0, TICKET: 1, CADRES: 2, TEACHER: 3 } as const

export interface ProfessorItem {
  id: number
  name?: string
  headImg?: string
}

/**
 * The assistant whom the user has chosen. The page with the list of assistants passes this to the method `chooseValue` of
 * the page below it. The field `chooseValue` is the assistant's name.
 */
export interface AssistantChoice {
  chooseValue: string
  teacherId: number
}
