/*
 * Renders one list section with the config registered for its type and counts the reader icons in
 * the finished document.
 */
import { expect, test } from 'vitest'
import { h } from 'vue'
import { SECTION_TYPE } from '@/apis/records/home'
import ListSection from '@/pages/index/components/ListSection.vue'
import { listSectionConfigs } from '@/pages/index/listSections'
import { renderOnPage } from '../support/renderOnPage'

test('if the server omits the number of readers, its icon is missing as well', async () => {
  const articles = [
    { articleId: 1, readCountsUnitTenThousand: '1.5万' },
    { articleId: 2, readCountsUnitTenThousand: undefined },
  ]
  const section = { type: SECTION_TYPE.ARTICLES, cateId: 1, relevanceContent: { mainArticleList: articles } }
  await renderOnPage(() => h(ListSection, { section, config: listSectionConfigs[SECTION_TYPE.ARTICLES]! }))
  // Only article 1 has a count, so one icon must be found. Two would mean that the missing count
  // of article 2 is ignored.
  expect(document.querySelectorAll('[aria-label="阅读"]')).toHaveLength(1)
})
