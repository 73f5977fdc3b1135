#pragma once

#include <QString>

// Numbers of the log's channels. Each is switched on by its key in logFile.json.
enum CanalLog {
    LOG_Basique = 0,
    LOG_Err_Spooler = 1,
    LOG_Full_Spooler = 2,
    LOG_Threads_Spooler = 3,
    LOG_FTP = 4,
    LOG_Analytics = 5,
    LOG_Err_SQL = 6,
    LOG_Full_SQL = 7,
    LOG_gestionnaire_cookies = 8,
    LOG_WebMasterTools = 9,
    LOG_tcp = 11,
    LOG_Err_Crawler = 12,
    LOG_Full_Crawler = 13,
};

// Writes a line to the program's log when the channel is on. Any thread may call it; it never throws.
void writeLog(const QString &texte, CanalLog canal = LOG_Basique);

// True when a line of this channel would be written: for texts that cost something to build.
bool canalOuvert(CanalLog canal);
