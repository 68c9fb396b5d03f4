/** The endpoints for the search of the home tab. */

import { escapeHtml } from '../../src/utils/html'
import type { Database } from '../core/database'
import { defineEndpoints } from '../core/endpoints'
import { searchSources } from '../database/catalogue/search'
import { categories } from '../database/lessons/categories'
import { getListedLessons } from '../database/lessons/lessons'
import { toFilterOption } from './listFields'

/** Returns a title as HTML, in which the searched text has another color. */
function highlight(title: string, searchText: string): string {
  const match = `<span style="color:#109dc9">${escapeHtml(searchText)}</span>`
  const textsBetweenMatches = title.split(searchText)
  return textsBetweenMatches.map(escapeHtml).join(match)
}

function findContent(db: Database, searchText: string) {
  const results = []
  for (const [type, getItems] of searchSources) {
    const foundItems = getItems(db).filter(({ title }) => title.includes(searchText))
    results.push(...foundItems.map(({ id, title }) => ({ id, type, title: highlight(title, searchText) })))
  }
  return results
}

export default defineEndpoints({
  /** Searches all content. Without a text, the app only needs the categories, which the search page suggests. */
  searchForMain: ({ db, fields }) => {
    const searchText = fields.searchKey?.trim()
    const searchResultList = searchText ? findContent(db, searchText) : []
    return {
      categoryPojoList: categories.map(toFilterOption),
      searchResultList,
      total: searchResultList.length,
    }
  },

  /** Returns the courses of one of these categories. The response lacks the fields that are `undefined`. */
  getSearchCourseList: ({ fields }) => {
    const courses = getListedLessons('course').filter(({ categoryId }) => categoryId === Number(fields.categoryId))
    return {
      categoryPojoList: undefined,
      searchResultList: courses.map(({ id, title }) => ({ id, type: undefined, title: escapeHtml(title) })),
      total: courses.length,
    }
  },
})
