/**
 * The answers to the questions of an archive entry. An answer is a string: a text, the indexes of the selected options,
 * such as `0,2`, or the URLs of pictures or a video. The index of a single option can also be a number. An empty string
 * is no answer.
 */

import { ARCHIVE_QUESTION_TYPE, type ArchiveAnswer, type ArchiveQuestion } from '@/apis/records/archives'

type AnswerContent = ArchiveAnswer['content']

/** Returns the indexes of the selected options. */
export const parseSelection = (content: AnswerContent) => String(content).split(',').filter(Boolean).map(Number)

/** Selects an option, or deselects it if it is selected. */
export function toggleOption(content: AnswerContent, option: number): string {
  const selection = parseSelection(content)
  const newSelection = selection.includes(option)
    ? selection.filter((selectedOption) => selectedOption !== option)
    : [...selection, option]
  return newSelection.sort((a, b) => a - b).join(',')
}

/** Returns the answer that the server has saved as a draft. Leaves out options that the question no longer has. */
export function getSavedAnswer(question: ArchiveQuestion): ArchiveAnswer {
  const { id, type, issuesContent: options = [] } = question
  const savedContent = String(question.fillInOptionList ?? '') // The server may send a single index as a number.
  const hasOptions = type === ARCHIVE_QUESTION_TYPE.SINGLE || type === ARCHIVE_QUESTION_TYPE.MULTIPLE
  if (!hasOptions) return { id, type, content: savedContent }
  const selection = parseSelection(savedContent).filter((index) => options[index] !== undefined)
  return { id, type, content: selection.join(',') }
}

/** The number `0` is an answer as well: the index of the first option. */
export const isAnswered = ({ content }: ArchiveAnswer) => content !== ''

/** Whether the answer consists of pictures or a video. */
export const isFileAnswer = ({ type }: Pick<ArchiveAnswer, 'type'>) =>
  type === ARCHIVE_QUESTION_TYPE.PICTURES || type === ARCHIVE_QUESTION_TYPE.VIDEO

/**
 * Returns the answers with the given files, which are paths or URLs. Without pictures, the answers that consist of
 * pictures stay as they are, and likewise for videos.
 */
export function insertFiles(answers: ArchiveAnswer[], pictures: string[], videos: string[]): ArchiveAnswer[] {
  return answers.map((answer) => {
    if (!isFileAnswer(answer)) return answer
    const files = answer.type === ARCHIVE_QUESTION_TYPE.PICTURES ? pictures : videos
    return files.length ? { ...answer, content: files.join(',') } : answer
  })
}
