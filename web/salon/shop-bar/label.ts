import { isAdviser, isBeautician } from '@/core/metadata/roles'
import type { ManagerRole } from '@/core/records/staff'
import type { ShopBarSelection } from './start-selection'

/** Cuts a name after 8 Chinese or 16 Latin characters, and adds "...". Shorter names stay as they are. */
function shorten(name = '') {
  const characters = [...name]
  let width = 0
  const end = characters.findIndex(character => (width += character.codePointAt(0)! > 255 ? 2 : 1) > 16)
  return end < 0 ? name : `${characters.slice(0, end).join('')}...`
}

/** Returns the name of the first employee. "...等" follows if there are more. */
function employeesLabel([first, ...others]: ShopBarSelection['user']) {
  return others.length ? `${shorten(first?.name)} ...等` : shorten(first?.name)
}

/** Returns the name of the only shop, or for several shops "徐汇店...等3个门店". */
function shopsLabel([first, ...others]: ShopBarSelection['shop']) {
  return others.length ? `${first!.name}...等${others.length + 1}个门店` : (first?.name ?? '')
}

/** The properties of the bar, which are described in `choice-bar.vue`, with the role and name of the user. */
interface Bar {
  type: number
  role: ManagerRole | ''
  selection: ShopBarSelection
  userName?: string
  showDep: boolean
  shopCheckMore: boolean
  firstShow: boolean
}

/**
 * Returns the text of the bar, such as "徐汇店-美容部-许知夏": the chosen shop and department. If `type` is 2, the chosen employees follow, or the
 * text only names the shops if several can be chosen. For advisers, the text is the adviser's name or, if `type` is 2, the chosen
 * employees, if there are any. An empty text hides the bar: always for beauticians. If `type` is 2, also for users without a role, and for
 * advisers unless `firstShow` is set.
 */
export function getBarLabel({ type, role, selection, userName, showDep, shopCheckMore, firstShow }: Bar) {
  const { shop, department, user } = selection
  if (isBeautician(role)) return ''
  if (isAdviser(role)) {
    if (type === 1) return shorten(userName)
    return firstShow ? (user.length ? employeesLabel(user) : shorten(userName)) : ''
  }
  const departmentName = showDep && department[0]?.name
  if (type === 1) return [shop[0]?.name, departmentName].filter(Boolean).join('-')
  if (!role) return ''
  if (shopCheckMore) return shopsLabel(shop)
  return [shopsLabel(shop), departmentName, user.length && employeesLabel(user)].filter(Boolean).join('-')
}
