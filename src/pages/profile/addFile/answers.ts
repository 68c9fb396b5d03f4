import { QUESTION, type ArchiveAnswer, type ArchiveQuestion } from '@/apis/records/archives'

/** What stands under each question while an entry is filled in. A choice that nobody touched stays the text it came as. */

type Content = ArchiveAnswer['content']

const isChoice = (type: number) => type === QUESTION.SINGLE || type === QUESTION.MULTIPLE
/** Pictures and film are one list each for the whole questionnaire, and never part of a draft. */
export const isFile = ({ type }: { type: number }) => type === QUESTION.PICTURES || type === QUESTION.VIDEO

/** The places of the chosen options. */
export const chosenIn = (content: Content) => String(content).split(',').filter(Boolean).map(Number)

export function toggled(content: Content, place: number): string {
  const chosen = chosenIn(content)
  const next = chosen.includes(place) ? chosen.filter((one) => one !== place) : [...chosen, place]
  return next.sort((a, b) => a - b).join(',')
}

/** The saved answer; an option that the question doesn't have counts as not chosen. */
export function answerOf({
  id,
  type,
  issuesContent: options = [],
  fillInOptionList = '',
}: ArchiveQuestion): ArchiveAnswer {
  const saved = String(fillInOptionList)
  const content = isChoice(type)
    ? chosenIn(saved)
        .filter((place) => place in options)
        .join(',')
    : saved
  return { id, type, content }
}

/** Option 0 is an answer. */
export const isGiven = ({ content }: ArchiveAnswer) => content !== ''

/** Files that were picked take the place of what their questions came with. */
export function withFiles(answers: ArchiveAnswer[], pictures: string[], video: string[]): ArchiveAnswer[] {
  const files: Record<number, string[] | undefined> = { [QUESTION.PICTURES]: pictures, [QUESTION.VIDEO]: video }
  return answers.map((answer) => ({ ...answer, content: files[answer.type]?.join(',') || answer.content }))
}
