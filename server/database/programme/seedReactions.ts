/**
 * Creates what others have given to the homework in the seed data: comments, fish, and a place among the featured
 * homework.
 */

import { MINUTE } from '../../core/time'
import { addComment, addReply } from '../circle/comments'
import { isCoach } from '../practice/roles'
import { addCoachComment, giveFish } from './homework'
import { awardPoints } from './ledger'
import type { SeedContext } from './seedSubmissions'
import { COACH_COMMENT, REPLY_TO_CLASSMATE, selectClassmateComment } from './seedTexts'
import type { Homework } from './study'

/** When others react, after the homework was submitted. */
const MINUTES_UNTIL = { comment: 20, fish: 21, reply: 35, coachComment: 50, featured: 60 }

const getReactionTime = ({ db }: SeedContext, { submittedAt }: Homework, reaction: keyof typeof MINUTES_UNTIL) =>
  Math.min(db.now(), submittedAt + MINUTES_UNTIL[reaction] * MINUTE)

/**
 * Adds the reactions to a student's homework. `variant` is different for each homework of the student, and decides who
 * reacts: a classmate to every second one, and the coach to every fourth. Every fifth is featured.
 */
export function seedReactions(context: SeedContext, homework: Homework, variant: number) {
  if (variant % 2 === 0) seedClassmateReactions(context, homework, variant)
  if (variant % 4 === 0) seedCoachComment(context, homework)
  if (variant % 5 === 0) featureHomework(context, homework)
}

/** Lets a classmate comment on the homework and give it fish. The student replies to every second comment. */
function seedClassmateReactions(context: SeedContext, homework: Homework, variant: number) {
  const { db, study, members } = context
  const { post, student } = homework
  const classmates = members.filter((member) => member !== student && !isCoach(member))
  const classmate = classmates[variant % classmates.length]
  const comment = addComment(db, post, {
    userId: classmate.userId,
    content: selectClassmateComment(variant),
    writtenAt: getReactionTime(context, homework, 'comment'),
  })
  if (variant % 4 === 0) {
    const writtenAt = getReactionTime(context, homework, 'reply')
    addReply(db, comment, { userId: student.userId, content: REPLY_TO_CLASSMATE, writtenAt })
  }
  const givenAt = getReactionTime(context, homework, 'fish')
  giveFish(study, homework, { giver: classmate, count: 1 + (variant % 3), givenAt })
}

function seedCoachComment(context: SeedContext, homework: Homework) {
  const coach = context.members.find(isCoach)!
  const writtenAt = getReactionTime(context, homework, 'coachComment')
  addCoachComment(context.db, context.study, homework, { coach, text: COACH_COMMENT, writtenAt })
}

function featureHomework(context: SeedContext, homework: Homework) {
  const { id, post, student, contentItem } = homework
  post.isFeatured = true
  awardPoints(context.study.ledger, student, {
    type: 'featured',
    sourceId: id,
    sourceName: contentItem.title,
    earnedAt: getReactionTime(context, homework, 'featured'),
  })
}
