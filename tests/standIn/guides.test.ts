// @vitest-environment node
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { members } from '../../server/core/members'
import { World } from '../../server/core/world'
import { pagePaths } from '@/navigation/pageTable'

const guides = ['README.md', ...readdirSync('docs').map((file) => `docs/${file}`)].filter((file) =>
  file.endsWith('.md'),
)

test.each(guides)('%s names only pages, members and files that exist', (guide) => {
  const text = readFileSync(guide, 'utf8')
  // The expressions need the `g` flag, because `matchAll` throws without it. Their first group is
  // the name to look up.
  const named = (what: RegExp) => [...text.matchAll(what)].map(([, name]) => name)
  const phones = members(new World()).all.map(({ telephone }) => telephone)

  // The group leaves out the leading slash and stops before a query, so
  // `/pages/index/Index?from=a` is looked up as `pages/index/Index`.
  expect(named(/`\/(pages\/[\w/]+\w)[`?]/g).filter((route) => !pagePaths().includes(route))).toEqual([])
  expect(named(/\b(13[89]0\d{7})\b/g).filter((phone) => !phones.includes(phone))).toEqual([])
  // `existsSync` resolves these relative to the working directory, as does `readdirSync('docs')`.
  expect(
    named(/`((?:build|docs|env|scripts|server|src|tests)\/[\w./-]*)`/g).filter((path) => !existsSync(path)),
  ).toEqual([])
})
