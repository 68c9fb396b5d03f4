import { defineTable, type Database } from '../core/database'
import type { Student } from '../database/practice/activities'
import type { Period } from '../database/programme/periods'
import { getStudyRecords } from '../database/programme/studyRecords'
import { QUESTIONS, type Question } from './examQuestions'

/**
 * The final exam. Each time a student opens it, the server draws a new paper. Only the latest paper can be submitted,
 * and only once. Students can take the exam as often as they like.
 */

export const PASS_SCORE = 80
export const PAPER_SIZE = 20

export interface ExamPaper {
  student: Student
  questions: Question[]
  /** The value of `questionsVersion` when the paper was drawn. */
  questionsVersion: number
  isSubmitted: boolean
}

export const getExamStates = defineTable(() => ({
  /** Increases when the staff change the questions. Papers of earlier versions can't be submitted any more. */
  questionsVersion: 1,
  /** Tests reduce this for a shorter exam, which nobody can pass: the score still counts `PAPER_SIZE` questions. */
  paperSize: PAPER_SIZE,
  /** The papers of all students, the latest first. */
  papers: [] as ExamPaper[],
}))

export const findExam = ({ contents }: Period) => contents.find(({ type }) => type === 'FINAL_EXAM')

/** Returns the student's attempts, the latest last. */
export const getExamAttempts = (db: Database, student: Student) =>
  getStudyRecords(db).examAttempts.filter((attempt) => attempt.student === student)

export const hasPassedExam = (db: Database, student: Student) =>
  getExamAttempts(db, student).some(({ score }) => score >= PASS_SCORE)

/**
 * A paper takes every seventh question, and starts over at the end of the list. It contains no question twice, since 7
 * and the number of questions have no common factor.
 */
const QUESTION_STEP = 7

/** A new paper starts this many questions later for each paper that was drawn before. So papers usually differ. */
const PAPER_OFFSET = 11

/** Draws a new paper for the student. Papers can have some of their questions in common. */
export function drawPaper(db: Database, student: Student): ExamPaper {
  const { papers, questionsVersion, paperSize } = getExamStates(db)
  const firstIndex = student.id + papers.length * PAPER_OFFSET
  const questions = Array.from(
    { length: paperSize },
    (_, position) => QUESTIONS[(firstIndex + position * QUESTION_STEP) % QUESTIONS.length],
  )
  const paper = { student, questions, questionsVersion, isSubmitted: false }
  papers.unshift(paper)
  return paper
}
