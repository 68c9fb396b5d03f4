/**
 * Converts the steps of chat lessons to the records that the app receives. Each step is a message, which can link to
 * content such as a course. The fields for this content have "relevance" in their names.
 */

import {
  LINKED_CONTENT_TYPE,
  STEP_TYPE,
  type ChatStep,
  type LinkedContent,
  type LinkedItem,
} from '../../src/apis/records/chatLessons'
import type { Complete } from '../core/endpoints'
import { findLesson } from '../database/lessons/lessons'
import type { ChatLesson, Link } from './lessons'

// The records list all of their fields, so that TypeScript reports a forgotten one. The server omits those without a
// value.

const NO_LINKED_CONTENT: Complete<LinkedContent> = {
  relevanceType: undefined,
  relevanceList: undefined,
  resourceList: undefined,
}

const createLinkedItem = (fields: LinkedItem): Complete<LinkedItem> => ({
  resourceId: undefined,
  relevanceTitle: undefined,
  relevanceDate: undefined,
  relevanceLink: undefined,
  ...fields,
})

function createLinkedLessons(type: 'audio' | 'course', ids: number[]): Complete<LinkedContent> {
  const lessons = ids.map((id) => findLesson(type, id)!)
  return {
    relevanceType: type === 'audio' ? LINKED_CONTENT_TYPE.AUDIO : LINKED_CONTENT_TYPE.COURSE,
    relevanceList: lessons.map(({ id, title, audioSeconds }) =>
      // In spite of its name, `relevanceDate` is the length of the lesson.
      createLinkedItem({ resourceId: id, relevanceTitle: title, relevanceDate: audioSeconds }),
    ),
    resourceList: ids,
  }
}

const createLinkedCard = (relevanceType: number, entry: LinkedItem): Complete<LinkedContent> => ({
  ...NO_LINKED_CONTENT,
  relevanceType,
  relevanceList: [createLinkedItem(entry)],
})

function createLinkedContent(link: Link | undefined, origin: string): Complete<LinkedContent> {
  if (!link) return NO_LINKED_CONTENT
  switch (link.type) {
    case 'audio':
    case 'course':
      return createLinkedLessons(link.type, link.ids)
    case 'selfCheck':
      return createLinkedCard(LINKED_CONTENT_TYPE.SELF_CHECK, { resourceId: link.id, relevanceTitle: link.title })
    case 'class':
      return createLinkedCard(LINKED_CONTENT_TYPE.CLASS, { resourceId: link.id, relevanceTitle: link.title })
    case 'goods':
      return createLinkedCard(LINKED_CONTENT_TYPE.GOODS, {
        resourceId: link.id,
        relevanceTitle: link.title,
        relevanceLink: link.picture, // Only for goods, this is the address of a picture.
      })
    case 'webPage':
      return createLinkedCard(LINKED_CONTENT_TYPE.LINK, {
        relevanceTitle: link.title,
        relevanceLink: origin + link.path,
      })
    case 'diet':
      return { ...NO_LINKED_CONTENT, relevanceType: LINKED_CONTENT_TYPE.DIET }
    case 'goals':
      return { ...NO_LINKED_CONTENT, relevanceType: LINKED_CONTENT_TYPE.GOALS }
  }
}

const END_OF_LESSON: Complete<ChatStep> = {
  ...NO_LINKED_CONTENT,
  dataCode: 0,
  messageType: undefined,
  interactionContent: undefined,
  relevanceContent: undefined,
  choiceList: undefined,
}

/**
 * Creates the record of one step. `stepNumber` is counted from 1. After the last step, `dataCode` is 0, which ends the
 * lesson. `origin` is the origin of this server, for links to its web pages.
 */
export function createStepRecord({ steps }: ChatLesson, stepNumber: number, origin: string): Complete<ChatStep> {
  if (stepNumber > steps.length) return END_OF_LESSON
  const step = steps[stepNumber - 1]
  if ('question' in step) {
    return {
      ...NO_LINKED_CONTENT,
      dataCode: 1,
      messageType: STEP_TYPE.QUESTION,
      interactionContent: step.question,
      relevanceContent: undefined,
      choiceList: step.answers.map(({ text, response, link }) => ({
        ...createLinkedContent(link, origin),
        optionTitle: text,
        choiceContent: response,
      })),
    }
  }
  return {
    ...createLinkedContent(step.link, origin),
    dataCode: 1,
    messageType: STEP_TYPE.STATEMENT,
    interactionContent: step.text,
    relevanceContent: step.linkIntroduction,
    choiceList: undefined,
  }
}
