/*
 * Serves the list from which a buyer picks an assistant, filtered by list and by name and cut to
 * one page.
 */
import { PROFESSOR_TYPE } from '../../src/apis/records/assistants'
import { defineEndpoints } from '../core/endpoints'
import { paginate } from '../core/lists'
import { assistants } from '../database/training/assistants'

export default defineEndpoints({
  /** The assistants from whom a buyer can choose. The API calls them professors. */
  getProfessorList: ({ fields: { searchKey = '', professorType, pageNumber, pageSize } }) => {
    // A type that is missing, zero or not a number becomes `ANY`, which switches off the list
    // filter.
    const requestedList = Number(professorType) || PROFESSOR_TYPE.ANY
    const matches = assistants.filter(({ name, lists }) => {
      const isInList = requestedList === PROFESSOR_TYPE.ANY || lists.includes(requestedList)
      return isInList && name.includes(searchKey)
    })
    return paginate(matches, pageNumber, pageSize).map(({ id, name, headImg }) => ({ id, name, headImg }))
  },
})
