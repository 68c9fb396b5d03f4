import { selfCheckIntroduce } from '@/apis/growth'
import { requireData } from '@/apis/http'
import type { SelfCheckForm } from '@/apis/records/selfCheck'
import { toast } from '@/platform/feedback'
import { checkSteps } from '@/services/handovers'
import { parseJson } from '@/utils/json'
import { toList } from '@/utils/lists'
import { ROUTES } from '../routes'

/** The server decides which steps a form has, and in which order. */

const MAX_STEPS = 4

const parsePaths = ({ pageAddress = '' }: SelfCheckForm): string[] =>
  toList(parseJson<unknown[]>(pageAddress)).map(String)

/** Stores the paths of the form's steps and returns them. A form without steps uses those of the previous form. */
export function storeStepPaths(formId: string, form: SelfCheckForm): string[] {
  const ownPaths = parsePaths(form)
  const paths = ownPaths.length ? ownPaths : (checkSteps.get().paths ?? [])
  if (paths.length) checkSteps.update({ formId, paths })
  return paths
}

/** Returns the stored paths. They are missing if the user has skipped the form's introduction, for example by a link. */
export async function loadStepPaths(formId: string): Promise<string[]> {
  const stored = checkSteps.get()
  if (stored.formId === formId && stored.paths) return stored.paths
  return storeStepPaths(formId, requireData(await selfCheckIntroduce({ id: formId })))
}

/**
 * Returns the path that follows `route`, or the first one without a `route`. After the last step comes the page for personal
 * data. Returns `undefined` if the form doesn't have this `route`.
 */
export function getNextPath(paths: string[], route?: string): string | undefined {
  if (!paths.length) toast('Path Error')
  if (!route) return paths.at(0)
  const steps = paths.slice(0, MAX_STEPS)
  const index = steps.indexOf(`/${route}`)
  if (index < 0) return undefined
  return steps[index + 1] ?? `/${ROUTES.personalData}`
}
