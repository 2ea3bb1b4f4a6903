import { type LegalDocuments, markup } from './documentMarkup'

const terms = markup(`
<h2>Qorvik User Service Agreement</h2>
<p><strong>Released and effective:</strong> December 22, 2026</p>
<h2>Introduction</h2>
<p><strong>This agreement</strong> applies to the Qorvik platform, to the app for staff and to everything that belongs to them (together, “the service”). The platform is also offered under the name Marvane. The agreement is the same under both names.</p>
<p><strong>“We”</strong> are the company that operates the platform and is named as the seller on your organization’s orders and bills, together with those of its affiliates that take part in providing the service.</p>
<p><strong>“Your organization”</strong> is the business for which a workspace was opened on the platform. <strong>“You”</strong> are the person who uses an account in that workspace as its owner, an administrator or a member.</p>
<p><strong>“Customers”</strong> are the people who talk to your organization through the channels that it has connected.</p>
<p><strong>How the agreement is concluded.</strong> This is an electronic contract. It is concluded when you confirm in the app that you have read it and agree to it, and it then has the same effect as a contract signed on paper. If you do not agree to it, please do not use the service.</p>
<p><strong>Acting for your organization.</strong> Whoever opens a workspace or places an order confirms that they may enter into contracts for the organization. The agreement then also binds the organization.</p>
<p><strong>Please read the clauses in bold.</strong> <strong>Clauses that exclude or limit our liability, or that limit your rights, are printed in bold throughout.</strong> Read them with particular care, and ask us about anything that is unclear before you agree.</p>
<p><strong>What else applies.</strong> The privacy policy, the descriptions of plans and resource packs, and the rules shown next to a function are part of this agreement. Where your organization has signed a separate contract with us that says something different, that contract comes first.</p>
<h2>1. Opening an account and the service</h2>
<p><strong>1.1 What the service does.</strong> Your organization connects its chat channels. AI bots answer customers first, and staff take over where a person is needed. The service also keeps customer records, runs marketing campaigns and shows reports. What exactly is included depends on the organization’s plan.</p>
<p><strong>1.2 Opening an account.</strong> An account is opened with an e-mail address or phone number and a verification code, or by your organization’s administrators. You must be old enough to enter into contracts. What you state must be true, and you keep it up to date.</p>
<p><strong>1.3 Roles.</strong> The owner and the administrators of a workspace decide which functions and which data each member may use. They can change or end your access at any time.</p>
<p><strong>1.4 Keeping the account safe.</strong> Your account is for you alone. Keep your password and verification codes to yourself, and sign out on devices that others use. If you suspect that somebody else has used your account, tell your administrator and us without delay. <strong>What is done with your account counts as done by you, unless we are responsible for the misuse.</strong></p>
<h2>2. Your rights and obligations</h2>
<p><strong>2.1 Use.</strong> You may use the service for your organization’s own business, within its plan and your role. Selling, renting or lending the service to others needs our written consent.</p>
<p><strong>2.2 Your organization’s content.</strong> Messages, files, customer records, knowledge documents and settings belong to your organization or to those who gave it the right to use them. Your organization makes sure that it may use this content in the service.</p>
<p><strong>2.3 Customers’ data.</strong> Your organization decides which data of its customers it handles in the service. It informs its customers about this, also about answers by AI, and obtains their consent where the law asks for it.</p>
<p><strong>2.4 Messages and campaigns.</strong> Write only to people whom you may contact under the law and under the rules of the channel, and respect it when somebody no longer wants to hear from you. <strong>Providers of channels may restrict or close accounts that send too many or unwanted messages. We cannot prevent or undo that.</strong></p>
<p><strong>2.5 Answers by AI.</strong> Your organization sets up its bots, tests them before customers meet them, and watches what they answer. What a bot writes in the name of your organization counts as written by it.</p>
<p><strong>2.6 What is not allowed.</strong> You may not use the service for content or purposes that are against the law, deceive people or infringe the rights of others; spread malicious software; get around limits or access rights; test the security of the service without our consent; or disturb its operation.</p>
<p><strong>2.7 Connected accounts.</strong> Connect only channel accounts that belong to your organization or that it may use, and keep to the terms of the providers of these channels.</p>
<h2>3. Our rights and obligations</h2>
<p><strong>3.1 Providing the service.</strong> We provide the service with professional care, as described in your organization’s plan, and repair faults within a reasonable time.</p>
<p><strong>3.2 Maintenance and changes.</strong> We develop the service further. Release notes in the app tell what has changed. Maintenance can interrupt the service. We announce longer planned interruptions beforehand.</p>
<p><strong>3.3 When rules are broken.</strong> <strong>If there are good reasons to believe that this agreement or the law is being broken, we may remove content, pause functions or suspend accounts, as far as this is needed to stop it.</strong> We tell those concerned and hear them, beforehand if the matter allows it.</p>
<p><strong>3.4 Help.</strong> The help center in the app explains how the service is used. Your organization can also turn to the customer service contact named on its orders and bills.</p>
<p><strong>3.5 Data protection.</strong> We handle personal information as the privacy policy describes. Data of customers is handled on behalf of your organization and as it instructs.</p>
<h2>4. Fees and payments</h2>
<p><strong>4.1 Plans and resource packs.</strong> What a plan or a resource pack contains, how long it lasts and what it costs is shown before you order. Your organization pays the price shown in the order.</p>
<p><strong>4.2 Points.</strong> Some functions, such as answers by AI and template messages, use up points. Every movement can be seen in the points details. Functions that need points pause when none are left.</p>
<p><strong>4.3 Payment.</strong> You pay with one of the methods shown with the order. Payments are carried out by payment service providers under their own terms. We deliver an order as soon as its payment has been confirmed.</p>
<p><strong>4.4 End and renewal.</strong> We remind your organization before its plan ends. <strong>After the end, functions of the plan are limited until it is renewed.</strong> If an order renews itself, the order says so, and your organization can end the renewal before the next period begins.</p>
<p><strong>4.5 Refunds.</strong> <strong>Fees that have been paid are not refunded, unless the law, the order or this agreement provides for it.</strong> If we cannot deliver what was paid for, we refund the part that was not delivered.</p>
<p><strong>4.6 Changes of prices.</strong> New prices apply to new orders and to renewals, never to a period that has already been paid for. Taxes are added where the law requires it.</p>
<h2>5. Intellectual property</h2>
<p><strong>5.1 Your organization’s rights.</strong> Your organization keeps all rights to its content. It allows us to store, transmit and process this content as far as the service needs it, and for as long as the content is in the service.</p>
<h4>5.2 Our rights</h4>
<p><strong>The platform.</strong> The software, the design, the texts, the names and the logos of the platform belong to us or to those who license them to us. Your organization may use them within the service for as long as this agreement lasts. It may not pass this right on.</p>
<p><strong>Limits of use.</strong> <strong>You may not copy, change, decompile or imitate the software or parts of it, except where the law expressly allows it.</strong></p>
<p><strong>Suggestions.</strong> We may use suggestions that you send us to improve the service, without owing anything for them.</p>
<p><strong>Infringements.</strong> If you believe that content in the service infringes your rights, send us a description with proof of your rights. We examine it and remove content that infringes them.</p>
<h2>6. Disclaimer and limitation of liability</h2>
<p><strong>6.1 Content made by AI.</strong> <strong>Answers, summaries, translations, scores and suggestions made by AI can be incomplete or wrong. They do not replace the advice of a professional. Check them before you rely on them.</strong></p>
<p><strong>6.2 Services of others.</strong> <strong>We are not liable for chat channels, payment services, networks and other services that we do not operate, nor for the decisions of their providers about your organization’s accounts there.</strong></p>
<p><strong>6.3 Events beyond control.</strong> <strong>Neither side is liable for failures caused by events that it could neither foresee nor avoid, such as natural disasters, acts of authorities, or large failures of power or networks.</strong></p>
<p><strong>6.4 Extent of liability.</strong> <strong>For all claims that arise within twelve months, our liability is limited to the fees that your organization paid for the service in these twelve months. We are not liable for lost profit, lost business or other indirect damage.</strong></p>
<p><strong>6.5 What is never limited.</strong> Nothing in this agreement limits liability for intent, gross negligence or injury to persons, or any other liability that the law does not allow to be limited.</p>
<h2>7. Termination of the agreement</h2>
<p><strong>7.1 By you or your organization.</strong> You can stop using the service at any time and have your administrator remove your account. Your organization ends the agreement by not renewing its plan, or by telling us so.</p>
<p><strong>7.2 By us.</strong> <strong>We may end the agreement if it is broken seriously, or repeatedly in spite of a warning.</strong> If we discontinue the service, we say so in good time and refund fees paid for the time after its end.</p>
<p><strong>7.3 Your organization’s data.</strong> Before the agreement ends, your organization can take its data with it or ask us for a copy. <strong>After that, we delete the data as the privacy policy describes, and it cannot be restored.</strong></p>
<p><strong>7.4 What continues.</strong> Clauses that by their nature outlast the agreement continue to apply, among them those on payments due, intellectual property, liability and disputes.</p>
<h2>8. Applicable law and resolution of disputes</h2>
<p><strong>8.1 Applicable law.</strong> This agreement is subject to the law of the place where the company named on your organization’s orders and bills is registered.</p>
<p><strong>8.2 Talking first.</strong> If there is a dispute, both sides first try to settle it by talking to each other.</p>
<p><strong>8.3 Courts.</strong> <strong>If that does not succeed, the court that is competent at the place named in 8.1 decides.</strong> Rights that the law of the place where you live grants you without exception remain.</p>
<h2>9. Other provisions</h2>
<p><strong>9.1 Changes of this agreement.</strong> We may adapt this agreement when the service or the law changes. We announce changes in the app before they take effect. <strong>If you go on using the service after that, you accept the new version.</strong> If you do not agree, you can end the agreement.</p>
<p><strong>9.2 Notices.</strong> We send notices through the app or to the e-mail address or phone number of your account. Please keep them up to date.</p>
<p><strong>9.3 Validity and languages.</strong> If a clause is invalid, the others remain valid. The agreement exists in simplified Chinese, traditional Chinese and English. If the versions differ, the one in whose language you gave your consent applies.</p>
`)

const privacy = markup(`
<h2>Cookie notice</h2>
<p><strong>What is stored.</strong> To work, the app keeps small records on your device: that you are signed in, your language, the appearance you chose and a few others. Together with the cookies of the services that the app opens for you, they are called “cookies” here.</p>
<p><strong>Your consent.</strong> By agreeing to this policy, you accept that these cookies are stored. The app keeps none for advertising, and none that follow you to other websites.</p>
<p><strong>Refusing and deleting.</strong> You can delete them at any time in the settings of your browser or phone. You then have to sign in again, and drafts that were not sent are lost. Section 2 tells more.</p>
<h2>Introduction</h2>
<p><strong>Released and effective:</strong> December 22, 2026</p>
<p><strong>Who we are.</strong> “We” are the company that operates the Qorvik platform, which is also offered under the name Marvane, and that is named as the seller on your organization’s orders and bills.</p>
<p><strong>Whom this policy concerns.</strong> It concerns you, who work with the platform for your organization, and the customers who talk to your organization through it.</p>
<p><strong>Who decides.</strong> For the data of your account, we decide what is done with it. For the data of customers, your organization decides, and we act on its behalf. Customers therefore turn to the organization that they talk to.</p>
<p><strong>Sensitive information</strong> is printed in bold where this policy speaks of it. Please read these places with particular care.</p>
<ul>
<li>1. How we collect and use personal information</li>
<li>2. How we use cookies and similar technologies</li>
<li>3. Authorization and consent of end users</li>
<li>4. How we share, transfer and publicly disclose personal information</li>
<li>5. How we store personal information</li>
<li>6. How we protect personal information</li>
<li>7. How you exercise your rights</li>
<li>8. How we handle children’s personal information</li>
<li>9. How this policy is updated</li>
<li>10. How to contact us</li>
<li>Appendix: Definitions of key terms</li>
</ul>
<hr>
<h2>1. How we collect and use personal information</h2>
<p>We collect what a function needs, and use it for that function. If you do not want to give something, only the function that needs it is unavailable.</p>
<h3>(1) Information obtained while you use the products and services</h3>
<p><strong>Account.</strong> To open an account and to sign you in, we use your e-mail address or phone number with its country code, your <strong>password</strong>, and the verification codes that we send you. The app never keeps your password on the device.</p>
<p><strong>Security check.</strong> Before we send a verification code, the captcha service of Alibaba Cloud checks that a person is asking for it. For this, the service processes information about the device, its connection and the way in which the check is solved.</p>
<p><strong>Profile and organization.</strong> Your name, your photo, your team and your role show colleagues whom they work with. Of your organization we keep its name, contact, phone number, industry and channels.</p>
<p><strong>Conversations.</strong> We process the messages, pictures, voice messages, files and e-mails that your organization and its customers send each other, whether they were delivered and read, and the summaries and translations that you ask for. <strong>Conversations can hold sensitive information, depending on what customers write.</strong></p>
<p><strong>Customer records.</strong> Your organization keeps names, photos, contact details, regions, tags and notes of its customers. From conversations, the service also works out tags and a score of a customer’s interest. They help staff to see who needs an answer. Staff can correct the tags.</p>
<p><strong>Marketing.</strong> For campaigns, we process whom your organization chose, what it sends them and when, and whether it arrived.</p>
<p><strong>AI functions.</strong> What you write to bots and to the assistant, and the documents that you add to a knowledge base, are processed by AI models in order to answer.</p>
<p><strong>Camera, pictures and microphone.</strong> The app uses the <strong>camera</strong> and your <strong>pictures</strong> only when you choose a picture to send or to upload, and the <strong>microphone</strong> only while you record a voice message. Your phone asks you first. Without your permission, everything else works as before.</p>
<p><strong>Orders and operation.</strong> We keep orders, bills and the use of points. Card and account numbers are entered with the payment service and never reach the app. To operate the service and to protect it, our servers record network addresses, the kind of device and browser, times, requests and errors.</p>
<h3>(2) Information obtained from third parties</h3>
<p><strong>Channels.</strong> The channels that your organization connects, such as WhatsApp, WeChat, Messenger, Instagram, Telegram, LINE or e-mail, hand over customers’ messages and what customers show of themselves there, such as name and photo.</p>
<p><strong>Your organization.</strong> An administrator who adds or invites you gives us your name, your e-mail address or phone number, your team and your role.</p>
<p><strong>Payment services.</strong> They tell us whether an order was paid, by which method, and, for cards, the brand and the last digits.</p>
<h2>2. How we use cookies and similar technologies</h2>
<p><strong>Records of the app.</strong> In the storage of your browser or phone, the app keeps your sign-in and user record, your language, appearance and server settings, the account name if you chose “Remember me”, your choice of alerts, drafts that you have not sent, and notes on operations that are still running, such as your last order.</p>
<p><strong>Cookies of others.</strong> The security check, the payment page and other outside pages that you open from the app can set cookies of their own. Their providers’ policies apply to these.</p>
<p><strong>Your choice.</strong> Signing out removes your sign-in and user record. You can delete everything else in the settings of your browser or phone. A browser that refuses all storage cannot keep you signed in.</p>
<h2>3. Authorization and consent of end users</h2>
<p><strong>End users</strong> are the customers who talk to your organization through a connected channel or the chat window on its website.</p>
<p><strong>What your organization does.</strong> Before it handles end users’ data in the service, your organization tells them what is done with it, also that AI answers and that the platform is used. It obtains their consent where the law asks for it.</p>
<p><strong>What we do.</strong> We process end users’ data only to provide the service to your organization, and as it instructs. We do not use it for purposes of our own.</p>
<p><strong>Requests.</strong> End users who want to see, correct or delete their data turn to your organization. If they write to us, we pass the request on and help your organization to answer it.</p>
<h2>4. How we share, transfer and publicly disclose personal information</h2>
<h3>(1) Sharing</h3>
<p><strong>Principle.</strong> We do not sell personal information. We share only what is needed for the purposes of this policy, and bind those who process it for us to protect it and to use it for nothing else.</p>
<p><strong>Channels.</strong> What your organization sends to a customer goes to the provider of the channel, which delivers it under its own policy.</p>
<p><strong>AI and knowledge.</strong> The knowledge platform DuRivev keeps your organization’s bots and knowledge bases. Providers of AI models receive the texts that an answer, a summary or a translation needs.</p>
<p><strong>Operation and security.</strong> Providers of hosting, of text messages and of e-mail work for us. Alibaba Cloud carries out the security check.</p>
<p><strong>Payments.</strong> Stripe, KPay and the payment services that you choose with them receive the details of the order that is paid.</p>
<h3>(2) Transfer</h3>
<p><strong>Only with consent.</strong> We do not hand personal information over to another company for its own use, unless you have expressly agreed to it or the law requires it.</p>
<p><strong>Changes of the company.</strong> If the service passes to another company through a merger, a sale or a bankruptcy, we tell you its name and contact. It remains bound by this policy or asks for your consent again.</p>
<h3>(3) Public disclosure</h3>
<p><strong>Only with consent.</strong> We make personal information public only if you have expressly agreed to it.</p>
<p><strong>Exceptions.</strong> The law can require or allow us to share or disclose information without consent, for example for criminal proceedings, for public safety, or to protect somebody’s life. We then disclose no more than is necessary.</p>
<h2>5. How we store personal information</h2>
<h3>(1) Storage location</h3>
<p><strong>Place.</strong> Personal information is stored on the servers of the platform. Where the law requires it to stay in the country or region in which it was collected, it is stored there. Your organization can ask us at any time where its data is kept.</p>
<p><strong>Other countries.</strong> Some channels and services work in other countries or regions, and messages sent through them go there. Where information leaves the country or region in which it was collected, we meet the requirements of its law, such as a separate consent, a contract or an official assessment.</p>
<h3>(2) Storage period</h3>
<p><strong>As long as it is needed.</strong> We keep personal information for as long as your account or your organization’s workspace exists, or for a shorter time if its purpose ends earlier.</p>
<p><strong>Afterwards</strong> we delete it or make it anonymous, unless the law requires us to keep it longer, as it does for bills. In backups, it is overwritten in turn.</p>
<h2>6. How we protect personal information</h2>
<p><strong>Technical protection.</strong> Information is encrypted on its way between the app and the platform. Each workspace is kept apart from the others, and within it, roles decide who sees what.</p>
<p><strong>Our staff</strong> can reach personal information only as far as their work needs it, and are bound to secrecy.</p>
<p><strong>Your part.</strong> Choose a password that you use nowhere else, lock your phone, and sign out on devices that others use. No system is perfectly safe.</p>
<p><strong>If something happens.</strong> If personal information is lost, changed or seen by people who should not see it, we tell your organization, those concerned and the authorities as the law requires, and say what happened and what can be done.</p>
<h2>7. How you exercise your rights</h2>
<p><strong>Seeing and correcting.</strong> In the account settings of the app you see your name, photo, e-mail address and phone number, and you can change them there.</p>
<p><strong>Deleting.</strong> You can ask us to delete information that we no longer need, that we obtained without a right to it, or for which you withdraw your consent.</p>
<p><strong>Withdrawing consent.</strong> You take back permissions for the camera, pictures and the microphone in the settings of your phone, and any other consent by telling us. What was done before remains lawful.</p>
<p><strong>Closing your account.</strong> Your administrator can remove your account, and you can ask us to do so. We then delete its data or make it anonymous, as section 5 describes.</p>
<p><strong>Copies and explanations.</strong> You can ask for a copy of your personal information, and for an explanation of results that were worked out automatically.</p>
<p><strong>How we answer.</strong> To protect you, we first make sure that a request comes from you. We answer within 30 days and free of charge. If you are not satisfied, you can complain to the data protection authority or go to court.</p>
<h2>8. How we handle children’s personal information</h2>
<p><strong>Accounts.</strong> The service is made for businesses and their staff. Children under 14 may not open an account.</p>
<p><strong>Children among the customers.</strong> <strong>The personal information of children under 14 is sensitive.</strong> If your organization talks to children, it first obtains the consent of their parents or guardians. If we learn that such information was collected without consent, we see to it that it is deleted.</p>
<h2>9. How this policy is updated</h2>
<p><strong>Changes.</strong> We adapt this policy when the service or the law changes. The version in the app is always the current one. The introduction states its date.</p>
<p><strong>Important changes</strong>, such as new purposes or new recipients, are announced in the app before they take effect. Where the law requires it, we ask for your consent again. Until you have given it, your rights under this policy do not become less.</p>
<h2>10. How to contact us</h2>
<p><strong>Questions, requests and complaints</strong> about personal information reach us through the customer service contact named on your organization’s orders and bills, or through your administrator. Please write “Data protection” in the subject, so that your message goes straight to those responsible for it.</p>
<hr>
<h2>Appendix: Definitions of key terms</h2>
<p><strong>Personal information:</strong> all information about a person who is identified or can be identified, except information that was made anonymous.</p>
<p><strong>Sensitive personal information:</strong> information that can easily harm a person’s dignity, safety or property if it is leaked or misused, such as health, financial accounts, exact whereabouts, and all information about children under 14.</p>
<p><strong>Processing:</strong> everything that is done with personal information, such as collecting, storing, using, passing on, disclosing and deleting it.</p>
<p><strong>Making anonymous:</strong> changing information so that nobody can be identified by it, and so that this cannot be undone.</p>
<p><strong>Cookies and similar technologies:</strong> small records that a website or an app keeps on a device, including the local storage of a browser.</p>
<p><strong>Device:</strong> a phone, tablet or computer with which the service is used.</p>
<p><strong>Workspace:</strong> the area of the platform that belongs to one organization, with its members, channels, bots and data.</p>
<p><strong>End users or customers:</strong> the people who talk to an organization that uses the platform.</p>
<p><strong>Affiliate:</strong> a company that controls another, is controlled by it, or is controlled by the same owner.</p>
`)

export const documents: LegalDocuments = { terms, privacy }
