/*
 * Answers a paper in the browser by looking up each displayed question in the seed data of the
 * mock server.
 */
import { expect, type Page } from '@playwright/test'
import { QUESTIONS_PER_PAPER } from '../../server/database/exams/questionBank.ts'
import { INITIAL_QUESTIONS } from '../../server/database/exams/questionSeeds.ts'
import { getTopPage, tap } from '../support/pageActions.ts'

/** Gives the right answers to all questions of a paper. The test then has to tap "提交". */
export async function answerPaper(page: Page) {
  for (let position = 1; position <= QUESTIONS_PER_PAPER; position++) {
    // Waits for the question's number, because the text read next could otherwise still belong to
    // the previous question.
    await expect(getTopPage(page)).toContainText(`${position}/${QUESTIONS_PER_PAPER}`)
    const pageText = await getTopPage(page).innerText()
    // Searches by text, so the order of the questions in the paper doesn't matter.
    const { rightOptions } = INITIAL_QUESTIONS.find((question) => pageText.includes(question.text))!
    for (const { label } of rightOptions) await getTopPage(page).getByText(`：${label}`).click()
    // Only questions with several right options need "确定". The others move on after the tap.
    const allowsMultipleAnswers = rightOptions.length > 1
    if (allowsMultipleAnswers) await tap(page, '确定')
  }
}
