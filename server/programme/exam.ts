import { books } from '../world/programme/books'
import type { Period } from '../world/programme/periods'
import { QUESTIONS, type Question } from './questions'
import { slice, type World } from '../core/world'
import type { Student } from '../world/practice/runs'

export const PASS_SCORE = 80
export const PAPER_SIZE = 20

export interface Paper {
  student: Student
  questions: Question[]
  /** The bank's edition that it was drawn from. */
  edition: number
  submitted: boolean
}

/** The newest paper first. */
export const examOffice = slice(() => ({ edition: 1, size: PAPER_SIZE, papers: [] as Paper[] }))

/** What the staff do: papers that are open can no longer be handed in. */
export const changePaper = (world: World) => void examOffice(world).edition++

export const examOf = ({ contents }: Period) => contents.find(({ type }) => type === 'FINAL_EXAM')

/** The oldest first. */
export const attemptsOf = (world: World, student: Student) =>
  books(world).attempts.filter((one) => one.student === student)

export const hasPassed = (world: World, student: Student) =>
  attemptsOf(world, student).some(({ score }) => score >= PASS_SCORE)

/** A stride that shares no factor with the bank's size meets no question twice. */
const STRIDE = 7

/** Another one at each opening, under the same version; only the newest can be handed in. */
export function drawPaper(world: World, student: Student): Paper {
  const { papers, edition, size } = examOffice(world)
  const first = student.id + papers.length * 11
  const questions = Array.from({ length: size }, (_, i) => QUESTIONS[(first + i * STRIDE) % QUESTIONS.length])
  const paper = { student, questions, edition, submitted: false }
  papers.unshift(paper)
  return paper
}
