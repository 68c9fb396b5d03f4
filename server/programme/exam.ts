import { studyRecords } from '../database/programme/books'
import type { Period } from '../database/programme/periods'
import { QUESTIONS, type Question } from './questions'
import { defineTable, type Database } from '../core/database'
import type { Student } from '../database/practice/runs'

export const PASS_SCORE = 80
export const PAPER_SIZE = 20

export interface Paper {
  student: Student
  questions: Question[]
  /** The version of the questions when the paper was drawn. */
  edition: number
  submitted: boolean
}

/** The latest paper comes first. */
export const examOffice = defineTable(() => ({ edition: 1, size: PAPER_SIZE, papers: [] as Paper[] }))

/** The staff change the questions, so papers that are open can't be submitted any more. */
export function changePaper(db: Database) {
  examOffice(db).edition++
}

export const findExam = ({ contents }: Period) => contents.find(({ type }) => type === 'FINAL_EXAM')

/** The latest attempt comes last. */
export const getAttempts = (db: Database, student: Student) =>
  studyRecords(db).attempts.filter((one) => one.student === student)

export const hasPassed = (db: Database, student: Student) =>
  getAttempts(db, student).some(({ score }) => score >= PASS_SCORE)

/**
 * The distance between two questions of a paper. It has no common factor with their number, so that none is repeated.
 */
const QUESTION_STEP = 7

/**
 * Draws other questions each time, although the version stays the same. Only the paper that was drawn last can be
 * submitted.
 */
export function drawPaper(db: Database, student: Student): Paper {
  const { papers, edition, size } = examOffice(db)
  const firstIndex = student.id + papers.length * 11
  const questions = Array.from(
    { length: size },
    (_, i) => QUESTIONS[(firstIndex + i * QUESTION_STEP) % QUESTIONS.length],
  )
  const paper = { student, questions, edition, submitted: false }
  papers.unshift(paper)
  return paper
}
