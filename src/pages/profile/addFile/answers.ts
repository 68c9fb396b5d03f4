import { ARCHIVE_QUESTION_TYPE, type ArchiveAnswer, type ArchiveQuestion } from '@/apis/records/archives'

/**
 * The answers to the questions of an archive entry. The server expects all answers as strings: for selected options,
 * these are their indexes, such as `0,2`, and for pictures or a video, their URLs. An empty string is no answer.
 */

type Content = ArchiveAnswer['content']

/** Returns the indexes of the selected options. */
export const parseSelection = (content: Content) => String(content).split(',').filter(Boolean).map(Number)

/** Selects an option, or deselects it if it is selected. */
export function toggleOption(content: Content, option: number): string {
  const selection = parseSelection(content)
  const newSelection = selection.includes(option)
    ? selection.filter((selectedOption) => selectedOption !== option)
    : [...selection, option]
  return newSelection.sort((a, b) => a - b).join(',')
}

/** Returns the answer that the server has saved as a draft. Leaves out options that the question no longer has. */
export function getSavedAnswer(question: ArchiveQuestion): ArchiveAnswer {
  const { id, type, issuesContent: options = [], fillInOptionList = '' } = question
  const savedContent = String(fillInOptionList)
  const hasOptions = type === ARCHIVE_QUESTION_TYPE.SINGLE || type === ARCHIVE_QUESTION_TYPE.MULTIPLE
  if (!hasOptions) return { id, type, content: savedContent }
  const selection = parseSelection(savedContent).filter((index) => options[index] !== undefined)
  return { id, type, content: selection.join(',') }
}

/** The number `0` is an answer as well: it stands for the first option. */
export const isAnswered = ({ content }: ArchiveAnswer) => content !== ''

/** Whether the answer consists of pictures or a video. */
export const asksForFiles = ({ type }: Pick<ArchiveAnswer, 'type'>) =>
  type === ARCHIVE_QUESTION_TYPE.PICTURES || type === ARCHIVE_QUESTION_TYPE.VIDEO

/**
 * Adds the paths or URLs of files to the answers. An answer without new files keeps those that the server has saved.
 */
export function addFiles(answers: ArchiveAnswer[], pictures: string[], videos: string[]): ArchiveAnswer[] {
  return answers.map((answer) => {
    if (!asksForFiles(answer)) return answer
    const files = answer.type === ARCHIVE_QUESTION_TYPE.PICTURES ? pictures : videos
    return files.length ? { ...answer, content: files.join(',') } : answer
  })
}
