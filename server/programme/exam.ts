import { books } from '../world/programme/books'
import type { Period } from '../world/programme/periods'
import { QUESTIONS, type Question } from './questions'
import { slice, type World } from '../core/world'
import type { Student } from '../world/practice/runs'

export const PASS_SCORE = 80
export const PAPER_SIZE = 20

export interface Paper {
  version: string
  student: Student
  questions: Question[]
  /** The bank's edition that it was drawn from. */
  edition: number
  submitted: boolean
}

export const examOffice = slice(() => ({ edition: 1, papers: [] as Paper[] }))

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

/** The student's open paper; a new one after each submission. */
export function paperFor(world: World, student: Student): Paper {
  const { papers, edition } = examOffice(world)
  const open = papers.find((one) => one.student === student && one.edition === edition && !one.submitted)
  if (open) return open
  const first = student.id + papers.length * 11
  const questions = Array.from({ length: PAPER_SIZE }, (_, i) => QUESTIONS[(first + i * STRIDE) % QUESTIONS.length])
  const paper = { version: `paper-${world.id()}`, student, questions, edition, submitted: false }
  papers.push(paper)
  return paper
}
