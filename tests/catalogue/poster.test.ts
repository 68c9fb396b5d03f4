/**
 * Posters sell the membership or a column. The QR code on a poster opens the page for buying, whose query contains the
 * type of the poster, and the ids of the column and its teacher.
 */

import { describe, expect, test } from 'vitest'
import { POSTER_TYPE } from '@/apis/records/posters'
import { getPosterOffer, parsePosterQuery, toOrderFields } from '@/pages/profile/columnPurchase/poster'

const COLUMN_ID = 21
const TEACHER_ID = 102
const PRICE = '9.90'
const NO_RECOMMENDER = '0'
const createPoster = (type: number, recommendId = NO_RECOMMENDER) =>
  parsePosterQuery({ type: String(type), columnId: String(COLUMN_ID), teacherId: String(TEACHER_ID), recommendId })

describe.each([
  {
    name: 'the membership',
    type: POSTER_TYPE.MEMBERSHIP,
    learningPage: `/pages/home/curriculum/Curriculum?columnId=${COLUMN_ID}`,
    // The membership includes many columns. So the order names the teacher, and the column only matters for the page.
    orderFields: { buyType: 'VIP', sourceId: TEACHER_ID },
  },
  {
    name: 'a column of the platform',
    type: POSTER_TYPE.PLATFORM_COLUMN,
    learningPage: `/pages/home/curriculum/Curriculum?columnId=${COLUMN_ID}`,
    orderFields: { buyType: 'COLUMN', sourceId: COLUMN_ID },
  },
  {
    name: 'a column of a teacher',
    type: POSTER_TYPE.TEACHER_COLUMN,
    learningPage: `/pages/home/teachersList/TeachersList?columnId=${COLUMN_ID}&teacherId=${TEACHER_ID}`,
    orderFields: { buyType: 'COLUMN', sourceId: COLUMN_ID },
  },
  {
    name: 'a team column',
    type: POSTER_TYPE.TEAM_COLUMN,
    learningPage: `/pages/team/teamServiceDetails/TeamServiceDetails?columnId=${COLUMN_ID}`,
    orderFields: { buyType: 'TEAM', sourceId: COLUMN_ID },
  },
])('a poster for $name', ({ type, learningPage, orderFields }) => {
  const poster = createPoster(type)

  test('the poster leads to the page with the courses', () => {
    expect(getPosterOffer(poster)).toMatchObject({ learningPage })
  })

  test('the poster creates an order for the product', () => {
    expect(toOrderFields(poster, PRICE)).toMatchObject({ ...orderFields, price: PRICE })
  })
})

test('an order contains the recommender of the poster, if there is one', () => {
  const recommendedPoster = createPoster(POSTER_TYPE.TEAM_COLUMN, '5')
  expect(toOrderFields(recommendedPoster, PRICE)).toMatchObject({ teamRecommendId: '5' })
  expect(toOrderFields(createPoster(POSTER_TYPE.TEAM_COLUMN), PRICE)).not.toHaveProperty('teamRecommendId')
})

test('an order has no promoter if the link to the poster names none', () => {
  expect(toOrderFields(createPoster(POSTER_TYPE.TEAM_COLUMN), PRICE).promoteId).toBe(0)
})

test.each<{ name: string; query: Record<string, string> }>([
  { name: 'without a type', query: {} },
  { name: 'with an unknown type', query: { type: '7' } },
])('a poster $name sells nothing', ({ query }) => {
  expect(getPosterOffer(parsePosterQuery(query))).toBeUndefined()
})
