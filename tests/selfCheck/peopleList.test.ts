/*
 * Renders the list inside a page with a `load` function that returns the given people, and then
 * looks for the search box by its label, which is the placeholder.
 */
import { expect, test } from 'vitest'
import { h, type Component } from 'vue'
import PeopleList from '@/features/selfCheck/PeopleList.vue'
import { runInPage } from '../support/runInPage'
import { settle, useFakeServer } from './fakeServer'

// Clears local storage before each test.
useFakeServer()

test.each([
  { title: 'a list without people has no search box', people: [], hasSearchBox: false },
  { title: 'a list with people has a search box', people: [{ id: 1 }], hasSearchBox: true },
])('$title', async ({ people, hasSearchBox }) => {
  const props = { placeholder: '找人', load: async () => people }
  const list = () => h(PeopleList as unknown as Component, props)
  await runInPage(() => undefined, { component: list })
  // The people arrive asynchronously, so the search box can only be judged after this.
  await settle()
  const searchBox = document.querySelector('[aria-label="找人"]')
  expect(searchBox !== null).toBe(hasSearchBox)
})
