/**
 * The answers to the questions of an archive entry. The server expects all answers as strings: for selected options,
 * these are their indexes, such as `0,2`, and for pictures or a video, their URLs. An empty string is no answer.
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
  const { id, type, issuesContent: options = [], fillInOptionList: savedAnswer = '' } = question
  const savedContent = String(savedAnswer) // The server may send the index of a single option as a number.
  const hasOptions = type === ARCHIVE_QUESTION_TYPE.SINGLE || type === ARCHIVE_QUESTION_TYPE.MULTIPLE
  if (!hasOptions) return { id, type, content: savedContent }
  const selection = parseSelection(savedContent).filter((index) => options[index] !== undefined)
  return { id, type, content: selection.join(',') }
}

/** Compares with an empty string, because the number `0` is an answer as well. It stands for the first option. */
export const isAnswered = ({ content }: ArchiveAnswer) => content !== ''

/** Whether the answer consists of pictures or a video. */
export const isFileAnswer = ({ type }: Pick<ArchiveAnswer, 'type'>) =>
  type === ARCHIVE_QUESTION_TYPE.PICTURES || type === ARCHIVE_QUESTION_TYPE.VIDEO

/**
 * Puts files into the answers that consist of files, in place of the earlier ones. The files are given as paths or
 * URLs. If there are no new pictures or no new video, that answer stays as it is.
 */
export function insertFiles(answers: ArchiveAnswer[], pictures: string[], videos: string[]): ArchiveAnswer[] {
  return answers.map((answer) => {
    if (!isFileAnswer(answer)) return answer
    const files = answer.type === ARCHIVE_QUESTION_TYPE.PICTURES ? pictures : videos
    return files.length ? { ...answer, content: files.join(',') } : answer
  })
}
