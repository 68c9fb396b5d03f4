import { QUESTION_TYPE, type ArchiveAnswer, type ArchiveQuestion } from '@/apis/records/archives'

/**
 * The answers to an archive's questions. The answer to a choice is a text with the indexes of the selected options, such as
 * `0,2`, and the answer to a question for files is one with their URLs.
 */

type Content = ArchiveAnswer['content']

/** Parses the indexes of the selected options. */
export const parseSelection = (content: Content) => String(content).split(',').filter(Boolean).map(Number)

/** Selects an option, or deselects it. */
export function toggleOption(content: Content, option: number): string {
  const selection = parseSelection(content)
  const newSelection = selection.includes(option)
    ? selection.filter((selected) => selected !== option)
    : [...selection, option]
  return newSelection.sort((a, b) => a - b).join(',')
}

/** Returns the answer that was saved with the question, without options that the question no longer has. */
export function getSavedAnswer({
  id,
  type,
  issuesContent: options = [],
  fillInOptionList = '',
}: ArchiveQuestion): ArchiveAnswer {
  const savedContent = String(fillInOptionList)
  const isChoice = type === QUESTION_TYPE.SINGLE || type === QUESTION_TYPE.MULTIPLE
  if (!isChoice) return { id, type, content: savedContent }
  const selection = parseSelection(savedContent).filter((option) => option in options)
  return { id, type, content: selection.join(',') }
}

/** `0` counts as an answer, because it stands for the first option. */
export const isAnswered = ({ content }: ArchiveAnswer) => content !== ''

/** Whether a question asks for pictures or a video. */
export const asksForFiles = ({ type }: { type: number }) =>
  type === QUESTION_TYPE.PICTURES || type === QUESTION_TYPE.VIDEO

/** Puts the files into the answers. Without new files, an answer keeps those that were saved with it. */
export function addFiles(answers: ArchiveAnswer[], pictures: string[], videos: string[]): ArchiveAnswer[] {
  const files: Record<number, string[] | undefined> = {
    [QUESTION_TYPE.PICTURES]: pictures,
    [QUESTION_TYPE.VIDEO]: videos,
  }
  return answers.map((answer) => ({ ...answer, content: files[answer.type]?.join(',') || answer.content }))
}
