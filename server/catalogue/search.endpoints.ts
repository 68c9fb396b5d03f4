/** The endpoints for the search of the home tab. */

import { escapeHtml } from '../../src/utils/html'
import { defineEndpoints } from '../core/endpoints'
import { searchSources } from '../database/catalogue/search'
import { categories } from '../database/lessons/categories'
import { getListedLessons } from '../database/lessons/lessons'

/** Returns a title as HTML, in which the searched text has another color. */
const highlight = (title: string, searchText: string) =>
  title
    .split(searchText)
    .map(escapeHtml)
    .join(`<span style="color:#109dc9">${escapeHtml(searchText)}</span>`)

export default defineEndpoints({
  searchForMain: ({ db, fields }) => {
    const searchText = fields.searchKey?.trim()
    const searchResultList = [...searchSources].flatMap(([type, getItems]) => {
      if (!searchText) return []
      const foundItems = getItems(db).filter(({ title }) => title.includes(searchText))
      return foundItems.map(({ id, title }) => ({ id, type, title: highlight(title, searchText) }))
    })
    return {
      categoryPojoList: categories.map(({ id, name }) => ({ code: id, value: name })),
      searchResultList,
      total: searchResultList.length,
    }
  },

  /** Returns the courses of a category that the search page suggests. */
  getSearchCourseList: ({ fields }) => {
    const courses = getListedLessons('course').filter(({ categoryId }) => categoryId === Number(fields.categoryId))
    return {
      categoryPojoList: undefined,
      searchResultList: courses.map(({ id, title }) => ({ id, type: undefined, title: escapeHtml(title) })),
      total: courses.length,
    }
  },
})
