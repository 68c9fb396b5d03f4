import { selfCheckIntroduce } from '@/apis/growth'
import { required } from '@/apis/http'
import type { SelfCheckForm } from '@/apis/records/selfCheck'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { readJson } from '@/utils/json'
import { listOf } from '@/utils/lists'
import { ROUTES } from '../routes'

/** Which step pages a form has, and in which order, is the server's to say. */

const PATHS = 'checkRoutePaths'
const OWNER = 'checkRouteFormId'
const MOST_STEPS = 4

function pathsOf({ pageAddress = '' }: SelfCheckForm): string[] {
  return listOf(readJson<unknown[]>(pageAddress)).map(String)
}

/** A form without steps takes those of the one before. */
export function keepSteps(formId: string, form: SelfCheckForm): string[] {
  const own = pathsOf(form)
  const paths = own.length ? own : (storage.get<string[]>(PATHS) ?? [])
  if (paths.length) {
    storage.set(PATHS, paths)
    storage.set(OWNER, formId)
  }
  return paths
}

/** A fill that didn't come through its introduction finds no list, or another form's. */
export async function stepsOf(formId: string): Promise<string[]> {
  const kept = storage.get<string>(OWNER) === formId && storage.get<string[]>(PATHS)
  return kept || keepSteps(formId, required(await selfCheckIntroduce({ id: formId })))
}

/** The page after the step at `route`, or the first step without one. Nothing follows a page that the form doesn't list. */
export function getNextPath(paths: string[], route?: string): string | undefined {
  if (!paths.length) toast('Path Error')
  if (!route) return paths.at(0)
  const steps = paths.slice(0, MOST_STEPS)
  const place = steps.indexOf(`/${route}`)
  return place < 0 ? undefined : (steps[place + 1] ?? `/${ROUTES.personalData}`)
}
