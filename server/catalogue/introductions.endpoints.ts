/** The long pictures that describe what the app sells: the membership, columns and team columns. */

import { defineEndpoints } from '../core/endpoints'
import { drawIntroduction, type Block } from '../core/pictures/introductions'
import { createSvgResponse } from '../core/pictures/svg'
import { columns, findColumn, membership, PLATFORM_WRITER_ID, type Column } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import { findTeamColumn } from '../database/team/columns'
import type { TeamColumn } from '../database/team/columnSeeds'

/** Matches the start of list items in Markdown, such as "- " and "1. ". */
const LIST_ITEM_START = /^(- |\d+\. )/

function parseMarkdownLine(line: string): Block {
  if (line.startsWith('## ')) return { heading: line.slice('## '.length) }
  if (LIST_ITEM_START.test(line)) return { points: [line.replace(LIST_ITEM_START, '')] }
  return { text: line }
}

const createMembershipIntroduction = (): Block[] => [
  { hero: '/static/cover/family-1.png', title: membership.name, subtitle: '一次加入，终身陪伴全家学习' },
  { heading: '加入以后，这些专栏都能学' },
  ...columns
    .filter(({ writerId }) => writerId === PLATFORM_WRITER_ID)
    .map(({ cover, name, subtitle }) => ({ picture: cover, title: name, description: subtitle })),
  { heading: '每天十分钟就够' },
  {
    points: [
      '音频、视频和图文，做饭、坐车时都能听',
      '学完写一写家里的变化，老师会来看',
      '新课上线，会员直接学，不用再买',
    ],
  },
  { heading: '放心加入' },
  {
    points: [
      '付款前会再次确认金额，健康豆可以抵扣',
      '加入后有专属助教，有问题随时问',
      '已经买过专栏？七天内补差价就能升级',
    ],
  },
]

function createColumnIntroduction({ cover, name, subtitle, introduction, expertId }: Column): Block[] {
  const expert = getExpert(expertId)
  return [
    { hero: cover, title: name, subtitle },
    ...introduction.trim().split('\n').map(parseMarkdownLine),
    { heading: '主讲老师' },
    { picture: expert.avatar, title: `${expert.name} · ${expert.job}`, description: expert.motto },
  ]
}

function createTeamColumnIntroduction(column: TeamColumn): Block[] {
  const { title, subtitle, topic, courses, validityDays, coachId } = column
  const { avatar, name, job, motto } = getExpert(coachId)
  return [
    { hero: `/static/cover/${topic}-1.png`, title, subtitle },
    { heading: '你会学到' },
    { points: courses.map((course) => course.title) },
    { heading: '带队老师' },
    { picture: avatar, title: `${name} · ${job}`, description: motto },
    { heading: '学习时间' },
    { text: `加入后${validityDays}天内，全部课程都可以反复学习。` },
  ]
}

export default defineEndpoints({
  // The file is `member.svg`, or the id of a column such as `11.svg`.
  '/introductions/*': {
    raw(_, { pathParam }) {
      const name = pathParam.replace('.svg', '')
      if (name === 'member') return createSvgResponse(drawIntroduction(createMembershipIntroduction()))
      const column = findColumn(name)
      if (!column) return new Response(null, { status: 404 })
      return createSvgResponse(drawIntroduction(createColumnIntroduction(column)))
    },
  },

  '/team-posters/*': {
    raw(_, { pathParam }) {
      const column = findTeamColumn(pathParam.replace('.svg', ''))
      if (!column) return new Response(null, { status: 404 })
      return createSvgResponse(drawIntroduction(createTeamColumnIntroduction(column)))
    },
  },
})
