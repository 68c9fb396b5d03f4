// @vitest-environment node
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { users } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { pagePaths } from '@/navigation/pageTable'

/**
 * The filter comes after the README is added, which passes it as well.
 */
const guides = ['README.md', ...readdirSync('docs').map((file) => `docs/${file}`)].filter((file) =>
  file.endsWith('.md'),
)

test.each(guides)('%s names only pages, members and files that exist', (guide) => {
  const text = readFileSync(guide, 'utf8')
  // Returns only the first group of each match, without the backticks around it.
  const named = (what: RegExp) => [...text.matchAll(what)].map(([, name]) => name)
  const phones = users(new Database()).all.map(({ telephone }) => telephone)

  // Comparing with an empty list makes a failure print the wrong names. The first failure ends the
  // test for this guide, so the later checks don't run.
  expect(named(/`\/(pages\/[\w/]+\w)[`?]/g).filter((route) => !pagePaths().includes(route))).toEqual([])
  expect(named(/\b(13[89]0\d{7})\b/g).filter((phone) => !phones.includes(phone))).toEqual([])
  expect(
    named(/`((?:build|docs|env|scripts|server|src|tests)\/[\w./-]*)`/g).filter((path) => !existsSync(path)),
  ).toEqual([])
})
