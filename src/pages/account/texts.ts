import '@/domain/account/texts'
import { registerTexts, type TextParameters, type TextTable, translate } from '@/i18n/translate'

registerTexts(
  {
    name: ['姓名', '姓名', 'Name'],
    regionCode: ['国家/地区代码', '國家/地區代碼', 'Country code'],
    phone: ['手机号', '手機號碼', 'Phone'],
    personal: ['个人信息', '個人資料', 'Personal information'],
    company: ['企业信息', '企業資料', 'Company information'],
    security: ['账号安全', '帳號安全', 'Account security'],
    editPersonal: ['编辑个人信息', '編輯個人資料', 'Edit profile'],
    editCompany: ['编辑企业信息', '編輯企業資料', 'Edit company'],
    contact: ['联系人姓名', '聯絡人姓名', 'Contact name'],
    companyName: ['企业名称', '企業名稱', 'Company name'],
    companyPhone: ['企业电话', '企業電話', 'Company phone'],
    industry: ['所属行业', '所屬產業', 'Industry'],
    channels: ['使用渠道', '使用渠道', 'Channels'],
    service: ['提供的服务', '提供的服務', 'Services you provide'],
    needs: ['希望我们提供的帮助', '希望我們提供的協助', 'How we can help'],
    other: ['其他渠道', '其他渠道', 'Other channel'],
    upload: ['上传头像', '上傳頭像', 'Upload photo'],
    photoLimit: ['请选择不超过 2 MB 的 PNG、JPG 或 WebP 图片', '請選擇不超過 2 MB 的 PNG、JPG 或 WebP 圖片', 'Choose a PNG, JPG or WebP image up to 2 MB'],
    password: ['密码', '密碼', 'Password'],
    changePassword: ['修改密码', '變更密碼', 'Change password'],
    oldPassword: ['当前密码', '目前密碼', 'Current password'],
    newPassword: ['新密码', '新密碼', 'New password'],
    confirmPassword: ['确认密码', '確認密碼', 'Confirm password'],
    passwordInvalid: ['请使用 8–64 个字符，须包含字母和数字，且两次输入一致', '請使用 8–64 個字元，須包含字母和數字，且兩次輸入一致', 'Use 8–64 characters with letters and numbers. Passwords must match'],
    code: ['验证码', '驗證碼', 'Verification code'],
    sendCode: ['发送验证码', '傳送驗證碼', 'Send code'],
    codeRequired: ['请获取并输入有效的验证码', '請取得並輸入有效的驗證碼', 'Request and enter a valid verification code'],
    sentTo: ['验证码将发送至 {target}', '驗證碼將傳送至 {target}', 'Code will be sent to {target}'],
    changeEmail: ['更换邮箱', '變更電郵', 'Change email'],
    changePhone: ['更换手机号', '變更手機號碼', 'Change phone'],
    phoneInvalid: ['请输入有效的手机号', '請輸入有效的手機號碼', 'Enter a valid phone number'],
    nameInvalid: ['请输入 1–40 个字符', '請輸入 1–40 個字元', 'Use 1–40 characters'],
    companyInvalid: ['请填写企业、联系人、行业和有效的电话', '請填寫企業、聯絡人、產業和有效的電話', 'Enter company, contact, industry and a valid phone'],
    verifyUnavailable: ['请先添加邮箱或手机号，以验证此账号', '請先新增電郵或手機號碼，以驗證此帳號', 'Add an email or phone to verify this account'],
    companyFailed: ['企业信息加载失败，请重试后再编辑', '企業資料載入失敗，請重試後再編輯', 'Company information could not be loaded. Retry before editing'],
  } satisfies TextTable,
  'mobile.profile.',
)

export const profileText = (key: string, parameters?: TextParameters): string =>
  translate(`mobile.profile.${key}`, parameters)
