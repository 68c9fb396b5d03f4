/**
 * The final exam. Each time a student opens it, the server creates a new paper. Only the latest paper can be submitted,
 * and only once. Students can take the exam as often as they like.
 */

import { defineTable, type Database } from '../core/database'
import type { Student } from '../database/practice/activities'
import type { Period } from '../database/programme/periods'
import type { ExamAttempt } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { QUESTIONS, type Question } from './examQuestions'

/** How many percent of the questions a student has to answer correctly. */
export const PASS_SCORE = 80
export const PAPER_SIZE = 20

export interface ExamPaper {
  student: Student
  questions: Question[]
  /** The value of `questionsVersion` when the paper was created. */
  questionsVersion: number
  isSubmitted: boolean
}

export const getExamState = defineTable(() => ({
  /** Increases when the staff change the questions. Papers of earlier versions can't be submitted any more. */
  questionsVersion: 1,
  /** Browser tests reduce this, so that they have to answer fewer questions. */
  paperSize: PAPER_SIZE,
  /** The papers of all students, the latest last. */
  papers: [] as ExamPaper[],
}))

export const findExam = ({ contentItems }: Period) => contentItems.find(({ type }) => type === 'FINAL_EXAM')

/** Returns the student's attempts, the latest last. */
export const getExamAttempts = (db: Database, student: Student) =>
  getStudyRecords(db).examAttempts.filter((attempt) => attempt.student === student)

export const isPassedAttempt = ({ score }: ExamAttempt) => score >= PASS_SCORE

export const hasPassedExam = (db: Database, student: Student) => getExamAttempts(db, student).some(isPassedAttempt)

export const findLatestPaper = (db: Database, student: Student) =>
  getExamState(db).papers.findLast((paper) => paper.student === student)

/**
 * A paper takes every seventh question, and starts over at the end of the list. So it has questions of both types: the
 * list has first all questions of one type, and then those of the other.
 */
const QUESTION_STEP = 7
if (QUESTIONS.length % QUESTION_STEP === 0) throw new Error('With this number of questions, papers would repeat them.')

/** Each new paper starts this many questions further on than the paper before, so that the two differ. */
const PAPER_OFFSET = 11

/** Creates a paper for the student. The questions aren't random, so that tests get the same ones in every run. */
export function createPaper(db: Database, student: Student): ExamPaper {
  const { papers, questionsVersion, paperSize } = getExamState(db)
  const firstIndex = student.id + papers.length * PAPER_OFFSET
  const questions: Question[] = []
  for (let position = 0; position < paperSize; position++) {
    const questionIndex = (firstIndex + position * QUESTION_STEP) % QUESTIONS.length
    questions.push(QUESTIONS[questionIndex])
  }
  const paper = { student, questions, questionsVersion, isSubmitted: false }
  papers.push(paper)
  return paper
}
