import { isAdviser, isBeautician } from '@/core/metadata/roles'
import type { ManagerRole } from '@/core/records/staff'
import type { ShopBarSelection } from './start-selection'

/** Cuts a name after 8 Chinese or 16 Latin characters. */
function shorten(name = '') {
  const characters = [...name]
  let width = 0
  const end = characters.findIndex(character => (width += character.codePointAt(0)! > 255 ? 2 : 1) > 16)
  return end < 0 ? name : `${characters.slice(0, end).join('')}...`
}

function employeesLabel([first, ...others]: ShopBarSelection['user']) {
  return others.length ? `${shorten(first?.name)} ...等` : shorten(first?.name)
}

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

/** Returns the text of the bar, such as "徐汇店-美容部-许知夏". An empty text hides the bar. */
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
